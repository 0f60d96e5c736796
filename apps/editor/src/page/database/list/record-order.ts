import { textSearch } from "../../form/text-search";
import type { InspectorSelection, RecordKind } from "../../store/selection";

interface NamedRecord {
  id: string;
  name: string;
}

/**
 * The selected record. If the selection is of a different kind, returns the game's hero, or else the first record of
 * the list.
 */
export function selectedRecord<Entry extends NamedRecord>(
  records: readonly Entry[],
  kind: RecordKind,
  selection: InspectorSelection | null,
  heroId?: string,
): Entry | undefined {
  const recordWith = (wanted?: string) => records.find(({ id }) => id === wanted);
  return selection?.type === kind ? recordWith(selection.id) : (recordWith(heroId) ?? records[0]);
}

/** Sorts numbers by value, so that "Slime 2" comes before "Slime 10". */
const byName = new Intl.Collator(undefined, { numeric: true });

/** The records whose name contains the search text, sorted by name. */
export function listedRecords<Entry extends NamedRecord>(records: readonly Entry[], search: string): Entry[] {
  const isFound = textSearch(search);
  return records.filter(({ name }) => isFound(name)).sort((a, b) => byName.compare(a.name, b.name));
}
