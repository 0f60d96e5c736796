import type { GameMap } from "../model/maps";
import type { Tileset } from "../model/tilesets";
import { copyCells, EMPTY_TILE } from "./cells";
import { CollisionMarks } from "./collision-marks";
import { type CellRange, differingRange } from "./copied-cells";
import { hasChanged, isClosed, isVoid, OPEN_PART, solidityOf, solidLayers } from "./solid-things";

/**
 * The map with the collision marks that the change of its tiles calls for: a cell is closed by what stands there, and
 * as open as the ground once that is gone. What is never solid changes nothing, and a mark made by hand stays until
 * something solid comes or goes. Closed void is solid, so that rooms can grow into it.
 */
export function markChangedCells(
  before: GameMap,
  after: GameMap,
  tileset: Tileset,
  copy = copyCells,
): GameMap {
  const stood = solidLayers(before, tileset);
  const standing = solidLayers(after, tileset);
  const marks = new CollisionMarks(after, copy);
  for (const { id, data, solidities } of stood) {
    const tiles = after.layers.find((layer) => layer.id === id)?.data ?? [];
    const { start, end } = tiles.length === data.length ? differingRange(data, tiles) : wholeOf(data);
    for (let index = start; index < end; index += 1) {
      if (data[index] === (tiles[index] ?? EMPTY_TILE)) continue;
      const isBlocked = marks.cells[index]!;
      const was = isBlocked && isVoid(stood, index) ? OPEN_PART : solidityOf(data[index], solidities);
      const is = solidityOf(tiles[index], solidities);
      if (!hasChanged(was, is)) continue;
      // An open part takes the mark of its house along, and leaves a door that somebody has opened.
      marks.set(index, (isBlocked || was > OPEN_PART || is > OPEN_PART) && isClosed(standing, index));
    }
  }
  return marks.cells === after.collision ? after : { ...after, collision: marks.cells };
}

const wholeOf = (cells: readonly unknown[]): CellRange => ({ start: 0, end: cells.length });
