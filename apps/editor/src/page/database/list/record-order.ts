import { textSearch } from "../../form/plain-letters";
import type { InspectorSelection, RecordKind } from "../../store/selection";

interface NamedRecord {
  id: string;
  name: string;
}

/** The record that the author selected, or the list's first when something else is selected. */
export function selectedRecord<Entry extends NamedRecord>(
  records: readonly Entry[],
  kind: RecordKind,
  selection: InspectorSelection | null,
): Entry | undefined {
  if (selection?.type !== kind) return records[0];
  return records.find(({ id }) => id === selection.id);
}

const byName = new Intl.Collator();

/** The records whose name holds the text, as a reader sorts them. */
export function listedRecords<Entry extends NamedRecord>(records: readonly Entry[], search: string): Entry[] {
  const isFound = textSearch(search);
  return records.filter(({ name }) => isFound(name)).sort((a, b) => byName.compare(a.name, b.name));
}
