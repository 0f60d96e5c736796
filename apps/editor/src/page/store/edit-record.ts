import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { Database } from "@halvane/shared/model/database";
import { useEditorStore } from "./editor-store";

type RecordLists<Lists> = {
  [Name in keyof Lists as Lists[Name] extends { id: string }[] ? Name : never]: Lists[Name];
};
type EditableLists = RecordLists<Omit<ProjectBundle, "database">> & RecordLists<Database>;

/** The name of a list of the project or of its database. */
export type RecordListName = keyof EditableLists;
type RecordIn<List extends RecordListName> = EditableLists[List][number];

/** One of the project's lists of records, as it is stored. */
export function recordsIn<List extends RecordListName>(
  bundle: ProjectBundle,
  list: List,
): EditableLists[List] {
  const lists = list in bundle.database ? bundle.database : bundle;
  return (lists as unknown as EditableLists)[list];
}

/** The list without the record that is found by this id: of several that share it, the first. */
export function withoutRecord<Entry extends { id: string }>(records: readonly Entry[], id: string): Entry[] {
  const position = records.findIndex((record) => record.id === id);
  return records.filter((_, index) => index !== position);
}

/** New values for some fields, where `undefined` takes a field out, or what writes to the record itself. */
export type Change<Entry> = Partial<Entry> | ((entry: Entry) => void);

/** Nothing changes when the entry is gone. */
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
 * One labelled edit of a record; nothing changes when it is gone. Edits with the same group key are undone as one step
 * only where they follow each other in one record.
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
  // Found in the stored list: asking the one being edited would make a draft of every record before it.
  const position = recordsIn(openedProject.bundle, list).findIndex((record) => record.id === id);
  if (position < 0) return;
  const groupOfRecord = groupKey && `${list} ${id} ${groupKey}`;
  mutateBundle(label, (bundle) => applyChange(recordsIn(bundle, list)[position], change), groupOfRecord);
}
