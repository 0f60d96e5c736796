import { EMPTY_TILE, NO_REGION } from "@halvane/shared/maps/cells";
import { resizeMap } from "@halvane/shared/maps/resize-map";
import { type ProjectBundle, ProjectBundleSchema } from "@halvane/shared/model/bundle";
import type { GameMap } from "@halvane/shared/model/maps";
import { describePlace } from "@halvane/shared/model/schema-failure";
import { runSync } from "@halvane/shared/model/sliced-work";
import type { z } from "zod";
import { unpackLists } from "../../bridge/packed-cells";

export type Place = readonly PropertyKey[];
type Holder = Record<PropertyKey, unknown>;

/**
 * The maximum number of repair rounds. Few are needed, because each round replaces damaged records with valid saved
 * ones or removes them.
 */
const MOST_ROUNDS = 10;
const NEVER_EMPTY: readonly PropertyKey[] = ["maps", "tilesets", "layers", "tiles"];
const EMPTY_CELLS: Record<string, unknown> = { data: EMPTY_TILE, collision: false, regions: NO_REGION };

/**
 * Repairs a recovered project, in place, until the editor can show it. Missing or unusable parts are replaced with
 * those of the saved project, or removed. Values that only break a rule stay, because the author can correct them.
 */
export async function repairRecovered(
  recovered: object,
  lostPlaces: readonly Place[],
  readSaved: () => Promise<ProjectBundle>,
) {
  let saved: ProjectBundle | undefined;
  /** A sentence for each part that was replaced or removed. */
  const losses: string[] = [];
  let places = lostPlaces;
  if (lostPlaces.some(isOfRecord)) {
    saved = await readSaved();
    const { restored, left } = restoreLostRecords(recovered as Holder, saved, lostPlaces);
    losses.push(...restored);
    places = left;
  }
  let hasComparedCells = false;
  for (let round = 0; round < MOST_ROUNDS; round += 1) {
    if (places.length > 0) {
      saved ??= await readSaved();
      losses.push(...repairPlaces(recovered as Holder, saved, places));
    }
    const checked = ProjectBundleSchema.safeParse(recovered);
    places = checked.success ? [] : checked.error.issues.filter(isUnusable).map(({ path }) => path);
    if (places.length === 0 && !hasComparedCells) {
      // Compared only once, because the saved project's cells may not fit the map's size either.
      hasComparedCells = true;
      places = misfittingCells((recovered as ProjectBundle).maps);
    }
    // Values that break other rules stay, because the page reports them.
    if (places.length === 0) return { bundle: checked.data ?? (recovered as ProjectBundle), losses };
  }
  throw new Error("Too much of the recovery copy is damaged.");
}

/** Whether a list or a record is missing, or something else is in its place. */
function isUnusable(issue: z.core.$ZodIssue): boolean {
  if (issue.code === "too_small") return NEVER_EMPTY.includes(issue.path.at(-1)!);
  return issue.code === "invalid_type" && ["array", "object", "record"].includes(issue.expected);
}

function misfittingCells(maps: readonly GameMap[]): Place[] {
  return maps.flatMap((map, index) => {
    if (!hasSize(map)) return [];
    const lists: [Place, ArrayLike<unknown>][] = [
      ...map.layers.map(({ data }, layer): [Place, typeof data] => [["layers", layer, "data"], data]),
      [["collision"], map.collision],
      [["regions"], map.regions],
    ];
    const misfits = lists.filter(([, cells]) => cells.length !== map.width * map.height);
    return misfits.map(([place]) => ["maps", index, ...place]);
  });
}

const isOfRecord = (place: Place) => typeof place.at(-1) === "number";

/**
 * Restores lost records from the saved project. A lost record has no id left, so any saved record that the copy lacks
 * may be the one. All of these are restored: deleting one again costs the author less than losing one.
 */
function restoreLostRecords(recovered: Holder, saved: ProjectBundle, lostPlaces: readonly Place[]) {
  const restored: string[] = [];
  const left = lostPlaces.filter((place) => {
    if (!isOfRecord(place)) return true;
    const listPlace = place.slice(0, -1);
    const list = valueAt(recovered, listPlace) as (Holder | null)[];
    const savedList = (savedValueAt(recovered, saved, listPlace) ?? []) as Holder[];
    const ids = new Set(list.map((record) => record?.id));
    const [first, ...others] = savedList.filter(({ id }) => !ids.has(id));
    if (!first) return true;
    const index = place.at(-1) as number;
    list[index] = first;
    const indexes = [index];
    // Appended, so that the other lost records keep their indexes.
    if (!list.includes(null)) for (const other of others) indexes.push(list.push(other) - 1);
    for (const key of indexes) {
      restored.push(`${describePlace(recovered, [...listPlace, key])}: as it was last saved.`);
    }
    return false;
  });
  return { restored, left };
}

function repairPlaces(recovered: Holder, saved: ProjectBundle, places: readonly Place[]): string[] {
  // The names come from the records, so they are read before any record is removed.
  const named = places.map((place) => ({ place, name: describePlace(recovered, withoutCells(place)) }));
  const removed = new Map<unknown[], Set<unknown>>();
  const losses = named.map(({ place, name }) => {
    const holder = valueAt(recovered, place.slice(0, -1)) as Holder;
    const key = place.at(-1)!;
    const replacement = savedValueAt(recovered, saved, place);
    if (replacement !== undefined) {
      holder[key] = replacement;
      return `${name}: as it was last saved.`;
    }
    const map = valueAt(recovered, place.slice(0, 2)) as GameMap;
    if (place[0] === "maps" && isCellKey(key) && hasSize(map)) {
      holder[key] = new Array(map.width * map.height).fill(EMPTY_CELLS[key]);
      return `${name}: empty.`;
    }
    const listEnd = place.findLastIndex((part) => typeof part === "number");
    if (listEnd < 0) throw new Error(`"${name}" is missing from the recovery copy and the saved project.`);
    const list = valueAt(recovered, place.slice(0, listEnd)) as unknown[];
    const entry = list[place[listEnd] as number];
    removed.set(list, (removed.get(list) ?? new Set()).add(entry));
    return `${name}: gone.`;
  });
  for (const [list, entries] of removed) {
    list.splice(0, list.length, ...list.filter((entry) => !entries.has(entry)));
  }
  return losses;
}

/** Whether a map has a valid size: `JSON.stringify` turns a width of NaN into null. */
const hasSize = ({ width, height }: Holder | GameMap) => Number.isInteger(width) && Number.isInteger(height);
const isCellKey = (key: PropertyKey): key is string => Object.hasOwn(EMPTY_CELLS, key);
const withoutCells = (place: Place) => (place.at(-1) === "data" ? place.slice(0, -1) : place);

const valueAt = (value: unknown, place: Place): unknown =>
  place.reduce((current, key) => (current as Holder | null | undefined)?.[key], value);

/** Returns the saved project's value at the same place. Records are matched by id. */
function savedValueAt(recovered: unknown, saved: unknown, place: Place): unknown {
  let own = recovered as Holder | undefined;
  let other = saved as Holder | undefined;
  for (const [depth, key] of place.entries()) {
    own = own?.[key] as Holder | undefined;
    const { id } = Object(own) as { id?: unknown };
    if (Array.isArray(other)) other = id === undefined ? undefined : other.find((entry) => entry.id === id);
    else other = other?.[key] as Holder | undefined;
    if (place[0] === "maps" && depth === 1 && own && other) other = inSizeOf(own, other);
  }
  return other;
}

/** Resizes the saved map if the author has changed the map's size since. */
function inSizeOf(map: Holder, saved: Holder): Holder {
  const { width, height } = map;
  if (!hasSize(map) || (saved.width === width && saved.height === height)) return saved;
  const unpacked = runSync(unpackLists(saved)) as GameMap;
  return resizeMap(unpacked, Number(width), Number(height)) as unknown as Holder;
}
