import type { GameMap } from "../model/maps";
import type { Tileset } from "../model/tilesets";
import { copyCells } from "./cells";
import { type CellRange, differingRange, noteCopy } from "./copied-cells";
import { hasChanged, isSolid, stackOf, standingAt } from "./what-stands";

/**
 * The map with the collision marks that the change of its tiles calls for: a cell is closed by what stands there, and
 * as open as the ground once that is gone. What is never solid changes nothing, and a mark made by hand stays until
 * something solid comes or goes.
 */
export function markChangedCells(
  before: GameMap,
  after: GameMap,
  tileset: Tileset,
  copy = copyCells,
): GameMap {
  const stackBefore = stackOf(before, tileset);
  const stackAfter = stackOf(after, tileset);
  let { collision } = after;
  let start = collision.length;
  let end = 0;
  for (const { id, data } of before.layers) {
    const changed = after.layers.find((layer) => layer.id === id)?.data ?? [];
    const range = changed.length === data.length ? differingRange(data, changed) : wholeOf(data);
    for (let index = range.start; index < range.end; index += 1) {
      if (data[index] === changed[index]) continue;
      const is = standingAt(stackAfter, index);
      if (collision[index] === isSolid(is) || !hasChanged(standingAt(stackBefore, index), is)) continue;
      if (collision === after.collision) collision = copy(collision, after.width * after.height, false);
      collision[index] = isSolid(is);
      if (index < start) start = index;
      if (index >= end) end = index + 1;
    }
  }
  if (collision === after.collision) return after;
  noteCopy(collision, after.collision, { start, end });
  return { ...after, collision };
}

const wholeOf = (cells: readonly unknown[]): CellRange => ({ start: 0, end: cells.length });
