import { EMPTY_TILE } from "@halvane/shared/maps/cells";
import type { GameMap, TileLayer } from "@halvane/shared/model/maps";
import { keysInOrder, mergeWork } from "./merge-work";
import { areSameRecords } from "./same-records";

/** Merges each layer, the collision and the regions cell by cell. */
export function mergeCells(before: GameMap, own: GameMap, others: GameMap, onReplaced: () => void) {
  const conflicts = new Uint8Array(own.collision.length);
  const merge = <Cell>(was: Cell[], mine: Cell[], theirs: Cell[]) => {
    if (areSameRecords(was, mine)) return theirs;
    if (areSameRecords(was, theirs)) return mine;
    // Packed cells can have 16 or 32 bits. The result needs the larger size.
    const widest = (mine as unknown) instanceof Int16Array ? theirs : mine;
    return widest.map((_, index) => {
      const cell = mine[index]!;
      if (cell === was[index]) return theirs[index]!;
      if (theirs[index] !== was[index] && theirs[index] !== cell) conflicts[index] = 1;
      return cell;
    });
  };
  const mergeLayer = (was?: TileLayer, mine?: TileLayer, theirs?: TileLayer) => {
    const layer = theirs ?? mine;
    const isInOne = !layer || (!was && !(mine && theirs));
    if (isInOne) return mergeWork(was, mine, theirs, onReplaced);
    // A missing layer counts as an empty one: undoing the first tree on a map deletes the layer of the treetops, to which
    // others may have added some.
    const empty = layer.data.map(() => EMPTY_TILE);
    const data = merge(was?.data ?? empty, mine?.data ?? empty, theirs?.data ?? empty);
    const isDeleted = !(mine && theirs) && data.every((tile) => tile === EMPTY_TILE);
    if (isDeleted) return mergeWork(was, mine, theirs, onReplaced);
    const withData = (version: TileLayer = layer) => ({ ...version, data });
    return mergeWork(withData(was), withData(mine), withData(theirs), onReplaced);
  };
  const [idsBefore, ownIds, othersIds] = [before, own, others].map(({ layers }) =>
    layers.map(({ id }) => id),
  );
  const layers = keysInOrder(idsBefore!, ownIds!, othersIds!).flatMap((id) => {
    const [was, mine, theirs] = [before, own, others].map((map) =>
      map.layers.find((layer) => layer.id === id),
    );
    return mergeLayer(was, mine, theirs) ?? [];
  });
  const regions = merge(before.regions, own.regions, others.regions);
  const collision = merge(before.collision, own.collision, others.collision);
  if (!conflicts.includes(1)) return { layers, regions, collision };
  onReplaced();
  // Where the author's tile has replaced another one, such as water, the cell also gets the author's collision.
  const ownCollision = (isBlocked: boolean, index: number) =>
    conflicts[index] ? own.collision[index]! : isBlocked;
  return { layers, regions, collision: collision.map(ownCollision) };
}
