import { useRef } from "react";
import { flushSync } from "react-dom";
import { Button } from "../form/button";
import { DATABASE_CATEGORIES } from "../store/database-categories";
import { useEditorStore } from "../store/editor-store";
import { focusUsedField, nameNewRecord } from "./fields/form-scroller";
import { useProject } from "./fields/record-form";
import { CategoryList } from "./list/category-list";
import { createRecord, deleteRecord, duplicateRecord } from "./list/record-actions";
import { RecordList } from "./list/record-list";
import { selectedRecord } from "./list/record-order";
import { RecordEditor } from "./record-editor";
import "./database-editor.css";
import "./fields/record-form.css";
import "./actors/actor-form.css";
import "./kinds/formation-form.css";
import "./skills/skill-form.css";

export function DatabaseEditor() {
  const isOpen = useEditorStore((state) => state.openedProject !== null);
  return isOpen ? <OpenDatabase /> : <p className="empty-state">No project is open.</p>;
}

function OpenDatabase() {
  const activeId = useEditorStore((state) => state.activeDatabaseCategory);
  const category = DATABASE_CATEGORIES.find(({ id }) => id === activeId) ?? DATABASE_CATEGORIES[0];
  const records = useProject(({ database }) => database[category.id]);
  const record = useEditorStore((state) =>
    selectedRecord<(typeof records)[number]>(
      records,
      category.selection,
      state.inspectorSelection,
      state.openedProject?.bundle.manifest.settings.startingActorId,
    ),
  );
  const nameField = useRef<HTMLInputElement>(null);
  const rows = useRef<HTMLDivElement>(null);
  const form = useRef<HTMLDivElement>(null);

  function makeAndName(make: () => void) {
    flushSync(make);
    nameNewRecord(nameField.current, category.id);
  }
  const create = () => makeAndName(() => createRecord(category));

  return (
    <div className="database-editor">
      <CategoryList active={category} />
      <RecordList
        key={category.id}
        category={category}
        records={records}
        selected={record}
        onCreate={create}
        onOpen={() => focusUsedField(form.current, category.id)}
        rowsRef={rows}
      />
      {record ? (
        <RecordEditor
          category={category}
          record={record}
          nameField={nameField}
          scroller={form}
          onDuplicate={() => makeAndName(() => duplicateRecord(category, record))}
          onDelete={() => {
            if (deleteRecord(category, record)) rows.current?.focus();
          }}
          onLeave={() => rows.current?.focus()}
        />
      ) : (
        <div className="empty-state">
          <p>No {category.id} entry is selected.</p>
          <Button look="primary" onClick={create}>
            Create Entry
          </Button>
        </div>
      )}
    </div>
  );
}
