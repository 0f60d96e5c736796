import type { DatabaseList, RecordOf } from "@halvane/shared/rules/new-database-records";
import { type ComponentType, Fragment, type Ref, type RefObject, useCallback, useEffect } from "react";
import { Button } from "../form/button";
import { keepInSight } from "../form/keep-in-sight";
import { TextField } from "../form/text-field";
import type { DatabaseCategory } from "../store/database-categories";
import { editRecord } from "../store/edit-record";
import { useScrollMemory } from "../view-state/scroll-memory";
import { ArtworkPreview } from "./artwork/artwork-preview";
import { visualAssetIds } from "./artwork/visual-asset-ids";
import { FormScroller } from "./fields/form-scroller";
import type { RecordForm, UpdateRecord } from "./fields/record-form";
import { useFaults } from "./fields/use-faults";
import { useWantedError } from "./fields/wanted-error";
import { RECORD_KINDS } from "./record-kinds";

type AnyRecord = RecordOf<DatabaseList>;

/** Players see these records in the game, but not their descriptions. */
const UNSEEN_DESCRIPTIONS: ReadonlySet<DatabaseList> = new Set(["actors", "enemies", "statusEffects"]);

interface RecordEditorProps {
  category: DatabaseCategory;
  record: AnyRecord;
  nameField: Ref<HTMLInputElement>;
  scroller: RefObject<HTMLDivElement | null>;
  onDuplicate: () => void;
  onDelete: () => void;
  onLeave: () => void;
}

export function RecordEditor({
  category,
  record,
  nameField,
  scroller,
  onDuplicate,
  onDelete,
  onLeave,
}: RecordEditorProps) {
  const { schema } = RECORD_KINDS[category.id];
  const Form = RECORD_KINDS[category.id].Form as ComponentType<RecordForm<AnyRecord>>;
  const faults = useFaults(schema, record);
  const update: UpdateRecord<AnyRecord> = useCallback(
    (label, change, groupKey) => editRecord(category.id, record.id, label, change, groupKey),
    [category.id, record.id],
  );
  const form = { entry: record, update, faults };
  useScrollMemory(scroller, `database ${category.id} form`);
  const { isWanted } = useWantedError();
  useEffect(() => {
    if (!isWanted) return;
    keepInSight(scroller.current!.querySelector<HTMLElement>(".field-error, select[aria-invalid=true]"));
    useWantedError.setState({ isWanted: false });
  }, [isWanted, scroller]);

  return (
    <article className="record-editor" aria-label={`${category.label} record`}>
      <header className="row">
        <div className="record-title">
          <span className="eyebrow">{category.label}</span>
          <h2 className="ellipsis">{record.name}</h2>
          <code>{record.id}</code>
        </div>
        <Button data-once onClick={onDuplicate}>
          Duplicate
        </Button>
        <Button look="danger" onClick={onDelete}>
          Delete
        </Button>
      </header>
      <FormScroller
        key={category.id}
        scroller={scroller}
        kind={category.id}
        recordId={record.id}
        onLeave={onLeave}
      >
        {/* Only the form is keyed by record. The header stays, so that "Duplicate" can be clicked repeatedly. */}
        <Fragment key={record.id}>
          <div className="record-top">
            <Identity {...form} nameField={nameField} category={category.id} />
            <ArtworkPreview ids={visualAssetIds(category.id, record)} />
          </div>
          <Form {...form} />
        </Fragment>
      </FormScroller>
    </article>
  );
}

function Identity({
  entry,
  update,
  faults,
  nameField,
  category,
}: RecordForm<AnyRecord> & { nameField: Ref<HTMLInputElement>; category: DatabaseList }) {
  return (
    <section className="stack">
      <h3>Identity</h3>
      <TextField
        ref={nameField}
        label="Name"
        value={entry.name}
        error={faults.get("name")}
        onChange={(name) => update("Rename database entry", { name })}
      />
      {"description" in entry && (
        <TextField
          label="Description"
          placeholder={UNSEEN_DESCRIPTIONS.has(category) ? "Notes for yourself" : undefined}
          rows={2}
          value={entry.description}
          error={faults.get("description")}
          onChange={(description) => update("Edit description", { description })}
        />
      )}
    </section>
  );
}
