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
  const ids = keysInOrder(idsBefore!, ownIds!, othersIds!);
  const layers = ids.flatMap((id) => {
    const [was, mine, theirs] = [before, own, others].map((map) =>
      map.layers.find((layer) => layer.id === id),
    );
    return mergeLayer(was, mine, theirs) ?? [];
  });
  const regions = merge(before.regions, own.regions, others.regions);
  const merged = merge(before.collision, own.collision, others.collision);
  if (conflicts.includes(1)) onReplaced();

  const [was, mine, theirs, result] = [before, own, others, { layers }].map((map) =>
    ids.map((id) => map.layers.find((layer) => layer.id === id)?.data),
  ) as [Tiles, Tiles, Tiles, Tiles];
  const collision = merged.map((isBlocked, index) => {
    const [ownCell, othersCell] = [own.collision[index]!, others.collision[index]!];
    if (ownCell === othersCell) return isBlocked;
    // Where the author's tile has replaced another one, such as water, the cell also gets the author's collision.
    if (conflicts[index]) return ownCell;
    const isSame = (one: Tiles, other: Tiles) => areSameTiles(one, other, index);
    if (isSame(was, mine) || isSame(was, theirs) || isSame(mine, theirs)) return isBlocked;
    // If both have carved the same room and one has put a barrel there, the barrel blocks its cell.
    if (isSame(result, theirs)) return othersCell;
    return isSame(result, mine) ? ownCell : isBlocked;
  });
  return { layers, regions, collision };
}

/** The tiles of each layer; undefined for a missing layer, which counts as an empty one. */
type Tiles = (number[] | undefined)[];

const areSameTiles = (one: Tiles, other: Tiles, index: number) =>
  one.every((data, layer) => (data?.[index] ?? EMPTY_TILE) === (other[layer]?.[index] ?? EMPTY_TILE));
