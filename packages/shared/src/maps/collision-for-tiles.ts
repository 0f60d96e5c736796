import type { GameMap } from "../model/maps";
import type { Tileset } from "../model/tilesets";
import { EMPTY_TILE } from "./cells";
import { CollisionMarks } from "./collision-marks";
import { type CellRange, differingRange } from "./copied-cells";
import { hasChanged, isClosed, isEmptyCell, OPEN_PART, solidityOf, solidLayers } from "./tile-solidity";

/**
 * Updates a map's collision after its tiles change. Adding a solid tile blocks its cell, and removing it opens the
 * cell if the other tiles there are passable. Collision set by hand stays until a solid tile is added or removed.
 * Blocked cells without tiles count as solid, so that rooms can be extended into them.
 */
export function updateCollisionForTiles(before: GameMap, after: GameMap, tileset: Tileset): GameMap {
  const solidBefore = solidLayers(before, tileset);
  const solidAfter = solidLayers(after, tileset);
  const marks = new CollisionMarks(after);
  for (const { id, data, solidities } of solidBefore) {
    const tiles = after.layers.find((layer) => layer.id === id)?.data ?? [];
    const { start, end } = tiles.length === data.length ? differingRange(data, tiles) : wholeOf(data);
    for (let index = start; index < end; index += 1) {
      if (data[index] === (tiles[index] ?? EMPTY_TILE)) continue;
      const isBlocked = marks.cells[index]!;
      const was =
        isBlocked && isEmptyCell(solidBefore, index) ? OPEN_PART : solidityOf(data[index], solidities);
      const is = solidityOf(tiles[index], solidities);
      if (!hasChanged(was, is)) continue;
      // Removing a passable part, such as a roof, can unblock its cell but never blocks it, so a doorway that the
      // author has opened stays open.
      marks.set(index, (isBlocked || was > OPEN_PART || is > OPEN_PART) && isClosed(solidAfter, index));
    }
  }
  return marks.cells === after.collision ? after : { ...after, collision: marks.cells };
}

const wholeOf = (cells: readonly unknown[]): CellRange => ({ start: 0, end: cells.length });
