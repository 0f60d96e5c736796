import type { ProjectBundle } from "@halvane/shared/model/bundle";

/** Further maps are only counted. */
const MOST_NAMED_MAPS = 3;

interface NamedRecord {
  id?: string;
  name?: string;
}

export interface PlaceOfChange {
  /** As the author reads it; nothing where the name of the edit has to do. */
  name: string;
  /** Another change has the same ids only if it is in the same place. */
  ids: string;
}

/** Where an edit changed the project: on which maps, else in which record if there was only one. */
export function placeOfChange(before: ProjectBundle, after: ProjectBundle): PlaceOfChange {
  const maps = changedRecords(before.maps, after.maps);
  const records = maps.length > 0 ? maps : changedBesideMaps(before, after);
  const names = records.map(({ name }) => name).join(", ");
  const ids = records.map(({ id }) => id).join(" ");
  if (maps.length > MOST_NAMED_MAPS) return { name: `${maps.length} maps`, ids };
  return { name: maps.length > 0 || records.length === 1 ? names : "", ids };
}

function changedBesideMaps(before: ProjectBundle, after: ProjectBundle): NamedRecord[] {
  const earlier = listsOf(before);
  return Object.entries(listsOf(after)).flatMap(([name, list]) => changedRecords(earlier[name] ?? [], list));
}

function listsOf(bundle: ProjectBundle): Record<string, NamedRecord[]> {
  const lists = Object.entries({ ...bundle, ...bundle.database }).filter(([, list]) => Array.isArray(list));
  return Object.fromEntries(lists) as Record<string, NamedRecord[]>;
}

/** New and changed ones as they are now, and those that are gone. */
function changedRecords(before: readonly NamedRecord[], after: readonly NamedRecord[]): NamedRecord[] {
  if (before === after) return [];
  const unchanged = new Set(before);
  const ids = new Set(after.map(({ id }) => id));
  return [...after.filter((record) => !unchanged.has(record)), ...before.filter(({ id }) => !ids.has(id))];
}
