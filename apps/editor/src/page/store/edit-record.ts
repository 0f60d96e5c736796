import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { Database } from "@halvane/shared/model/database";
import { useEditorStore } from "./editor-store";

type RecordLists<Lists> = {
  [Name in keyof Lists as Lists[Name] extends { id: string }[] ? Name : never]: Lists[Name];
};
type EditableLists = RecordLists<Omit<ProjectBundle, "database">> & RecordLists<Database>;

/** The name of a record list in the project or its database. */
export type RecordListName = keyof EditableLists;
type RecordIn<List extends RecordListName> = EditableLists[List][number];

export function recordsIn<List extends RecordListName>(
  bundle: ProjectBundle,
  list: List,
): EditableLists[List] {
  const lists = list in bundle.database ? bundle.database : bundle;
  return (lists as unknown as EditableLists)[list];
}

/** Returns the list without the record with this id. If several share the id, only the first is removed. */
export function withoutRecord<Entry extends { id: string }>(records: readonly Entry[], id: string): Entry[] {
  const position = records.findIndex((record) => record.id === id);
  return records.filter((_, index) => index !== position);
}

/** Either new values for some fields, where `undefined` deletes the field, or a function that modifies the record. */
export type Change<Entry> = Partial<Entry> | ((entry: Entry) => void);

export function applyChange<Entry extends object>(entry: Entry | undefined, change: Change<Entry>): void {
  if (!entry) return;
  if (typeof change === "function") {
    change(entry);
    return;
  }
  Object.assign(entry, change);
  for (const field of Object.keys(change) as (keyof Entry)[])
    if (change[field] === undefined) delete entry[field];
}

/**
 * Edits a record as one undo step with this label. Does nothing if the record no longer exists. Consecutive edits of
 * the same record with the same group key become one undo step.
 */
export function editRecord<List extends RecordListName>(
  list: List,
  id: string,
  label: string,
  change: Change<RecordIn<List>>,
  groupKey?: string,
): void {
  const { openedProject, mutateBundle } = useEditorStore.getState();
  if (!openedProject) return;
  // Searches the stored list. Searching the draft would make Immer create a draft of every record on the way.
  const position = recordsIn(openedProject.bundle, list).findIndex((record) => record.id === id);
  if (position < 0) return;
  const groupOfRecord = groupKey && `${list} ${id} ${groupKey}`;
  mutateBundle(label, (bundle) => applyChange(recordsIn(bundle, list)[position], change), groupOfRecord);
}
