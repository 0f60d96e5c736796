import type { ProjectBundle } from "@halvane/shared/model/bundle";

/** If more maps changed, only their number is shown. */
const MOST_NAMED_MAPS = 3;

interface NamedRecord {
  id?: string;
  name?: string;
}

export interface PlaceOfChange {
  /** The displayed name, or an empty string if only the edit's label is shown. */
  name: string;
  /** Identifies the place: two changes with equal `ids` are in the same place. */
  ids: string;
}

/**
 * Returns what an edit changed: the maps, or a single record. The name is empty if the edit changed several records,
 * or maps as well as records.
 */
export function placeOfChange(before: ProjectBundle, after: ProjectBundle): PlaceOfChange {
  const maps = changedRecords(before.maps, after.maps);
  const others = changedBesideMaps(before, after);
  const records = [...maps, ...others];
  return { name: nameOfPlace(maps, others), ids: records.map(({ id }) => id).join(" ") };
}

function nameOfPlace(maps: NamedRecord[], others: NamedRecord[]): string {
  if (others.length > 0) return (maps.length === 0 && others.length === 1 && others[0]!.name) || "";
  return maps.length > MOST_NAMED_MAPS ? `${maps.length} maps` : maps.map(({ name }) => name).join(", ");
}

function changedBesideMaps(before: ProjectBundle, after: ProjectBundle): NamedRecord[] {
  const earlier = listsBesideMaps(before);
  return Object.entries(listsBesideMaps(after)).flatMap(([name, list]) =>
    changedRecords(earlier[name] ?? [], list),
  );
}

function listsBesideMaps({ maps: _, database, ...bundle }: ProjectBundle): Record<string, NamedRecord[]> {
  const lists = Object.entries({ ...bundle, ...database }).filter(([, list]) => Array.isArray(list));
  return Object.fromEntries(lists) as Record<string, NamedRecord[]>;
}

/** The current version of new and changed records, and the deleted ones. */
function changedRecords(before: readonly NamedRecord[], after: readonly NamedRecord[]): NamedRecord[] {
  if (before === after) return [];
  const unchanged = new Set(before);
  const ids = new Set(after.map(({ id }) => id));
  return [...after.filter((record) => !unchanged.has(record)), ...before.filter(({ id }) => !ids.has(id))];
}
