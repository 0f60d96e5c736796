import { DatabaseSchema } from "@halvane/shared/model/database";
import { createId } from "@halvane/shared/model/record-ids";
import { copyName } from "@halvane/shared/model/record-names";
import { appendEntry, createEntry, type RecordOf } from "@halvane/shared/rules/new-database-records";
import { z } from "zod";
import { ask } from "../../form/ask";
import type { DatabaseCategory } from "../../store/database-categories";
import { withoutRecord } from "../../store/edit-record";
import { useEditorStore } from "../../store/editor-store";
import { nextMatch } from "../../view-state/list-memory";
import { listedRecords } from "./record-order";

const store = useEditorStore.getState;

function append({ id: list, selection }: DatabaseCategory, label: string, entry: RecordOf<typeof list>) {
  store().mutateBundle(label, (bundle) => appendEntry(bundle, list, entry));
  store().setInspectorSelection({ type: selection, id: entry.id });
}

export function createRecord(category: DatabaseCategory): void {
  const { bundle } = store().openedProject!;
  append(category, "Create database entry", createEntry(category.id, bundle));
}

function longestName(list: DatabaseCategory["id"]): number | undefined {
  const records = DatabaseSchema.shape[list];
  const { element } = records instanceof z.ZodDefault ? records.unwrap() : records;
  return element.shape.name.maxLength ?? undefined;
}

/** Copies a record with a new id and name. The ids of its rules and objectives stay the same. */
export function duplicateRecord(category: DatabaseCategory, record: RecordOf<DatabaseCategory["id"]>): void {
  const others = store().openedProject!.bundle.database[category.id];
  const name = copyName(record.name, others, longestName(category.id));
  const copy = { ...structuredClone(record), id: createId(category.idPrefix), name };
  append(category, "Duplicate database entry", copy);
}

/** Deletes a record after a confirmation. Returns whether the author confirmed. */
export function deleteRecord(
  { id: list, selection }: DatabaseCategory,
  { id, name }: { id: string; name: string },
): boolean {
  if (!ask(`Delete "${name}"? Referenced content will be reported by Validation.`)) return false;
  const records: readonly { id: string; name: string }[] = store().openedProject!.bundle.database[list];
  const next = nextMatch(`database ${list}`, listedRecords(records, ""), id);
  store().mutateBundle("Delete database entry", ({ database }) => {
    Object.assign(database, { [list]: withoutRecord<{ id: string }>(database[list], id) });
  });
  store().setInspectorSelection(next ? { type: selection, id: next } : null);
  return true;
}
