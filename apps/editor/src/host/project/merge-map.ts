import { EMPTY_TILE } from "@halvane/shared/maps/cells";
import { growMapTo } from "@halvane/shared/maps/resize-map";
import { type GameMap, MapSchema } from "@halvane/shared/model/maps";
import { runSync } from "@halvane/shared/model/sliced-work";
import { unpackLists } from "../../bridge/packed-cells";
import { keysInOrder, mergeWork } from "./merge-work";
import { areSameRecords } from "./same-records";

type Versions = [before: GameMap, own: GameMap, others: GameMap];

/**
 * Like `mergeWork`, but merges a map's settings, events and cells separately, because several people may work on one
 * map. If both sides have changed the same part, the author's version wins, and `onReplaced` gets the other map.
 *
 * A map stays whole if a version is damaged, or if one side has cut off a part of the map.
 */
export function mergeMap(
  before: unknown,
  own: unknown,
  others: unknown,
  onReplaced: (replaced: unknown) => void = () => {},
): unknown {
  if (areSameRecords(before, own)) return others;
  if (areSameRecords(before, others) || areSameRecords(own, others)) return own;
  const versions = [before, own, others].map((map) => runSync(unpackLists(map))) as Versions;
  const maps = versions.every(isComplete) ? withOneSize(versions) : undefined;
  let hasConflict = !maps;
  const reportConflict = () => {
    hasConflict = true;
  };
  const merged = maps ? mergeParts(maps, reportConflict) : own;
  if (hasConflict) onReplaced(others);
  return merged;
}

function mergeParts(maps: Versions, onReplaced: () => void) {
  const cells = mergeCells(maps, onReplaced);
  // With its id, the map would be a record: one conflict would discard all changes of others.
  const [was, mine, theirs] = maps.map(({ id, ...map }) => ({ ...map, ...cells }));
  const { schemaVersion, id } = maps[1];
  return { schemaVersion, id, ...mergeWork(was, mine, theirs, onReplaced) };
}

function isComplete(map: GameMap): boolean {
  if (!MapSchema.safeParse(map).success) return false;
  // In a file edited by hand, two layers can have the same id.
  if (new Set(map.layers.map(({ id }) => id)).size < map.layers.length) return false;
  const lists = [...map.layers.map(({ data }) => data), map.collision, map.regions];
  return lists.every(({ length }) => length === map.width * map.height);
}

/** Enlarges the older versions if one side has enlarged the map. Undefined if a version doesn't fit. */
function withOneSize(maps: Versions): Versions | undefined {
  const [before, own, others] = maps;
  const resized = growMapTo(before, own) === before ? others : own;
  const grown = maps.map((map) => growMapTo(map, resized));
  return grown.includes(undefined) ? undefined : (grown as Versions);
}

/** Merges each layer, the collision and the regions cell by cell. */
function mergeCells(maps: Versions, onReplaced: () => void) {
  const [before, own, others] = maps;
  const conflicts = new Set<number>();
  const merge = <Cell>(was: readonly Cell[], mine: readonly Cell[], theirs: readonly Cell[]) => {
    // Large maps have millions of cells, but few of their lists have changed.
    if (areSameRecords(was, mine)) return theirs;
    return mine.map((cell, index) => {
      if (cell === was[index]) return theirs[index]!;
      if (theirs[index] !== was[index] && theirs[index] !== cell) conflicts.add(index);
      return cell;
    });
  };
  const noTiles = own.collision.map(() => EMPTY_TILE);
  const [idsBefore, ownIds, othersIds] = maps.map(({ layers }) => layers.map(({ id }) => id));
  const layers = keysInOrder(idsBefore!, ownIds!, othersIds!).flatMap((id) => {
    const versions = maps.map((map) => map.layers.find((layer) => layer.id === id));
    const [was, mine, theirs] = versions.map((layer) => layer?.data ?? noTiles);
    const data = merge(was!, mine!, theirs!);
    const [first, second, third] = versions.map((layer) => layer && { ...layer, data: undefined });
    const layer = mergeWork(first, second, third, onReplaced);
    // A layer that one side has deleted stays if the other side has painted on it.
    return layer || data.some((tile) => tile !== EMPTY_TILE) ? [{ ...(layer ?? second ?? third), data }] : [];
  });
  const regions = merge(before.regions, own.regions, others.regions);
  // Where the author's tile has replaced another one, such as water, the cell also gets the author's collision.
  const collision = merge(before.collision, own.collision, others.collision).map((isBlocked, index) =>
    conflicts.has(index) ? own.collision[index] : isBlocked,
  );
  if (conflicts.size > 0) onReplaced();
  return { layers, collision, regions };
}
