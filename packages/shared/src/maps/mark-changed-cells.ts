import type { GameMap } from "../model/maps";
import type { Tileset } from "../model/tilesets";
import { copyCells } from "./cells";
import { type CellRange, differingRange, noteCopy } from "./copied-cells";
import { hasChanged, isClosed, OPEN_PART, type SolidLayer, solidityOf, solidLayers } from "./solid-things";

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
  const standing = solidLayers(after, tileset);
  const written = { start: after.collision.length, end: 0 };
  let { collision } = after;
  for (const layer of solidLayers(before, tileset)) {
    const tiles = after.layers.find(({ id }) => id === layer.id)?.data ?? [];
    const isSameSize = tiles.length === layer.data.length;
    const { start, end } = isSameSize ? differingRange(layer.data, tiles) : wholeOf(layer.data);
    const first = markCells(collision, layer, tiles, standing, { start, end }, true);
    if (first === end) continue;
    if (collision === after.collision) {
      collision = copy(collision, after.width * after.height, false);
      noteCopy(collision, after.collision, written);
    }
    markCells(collision, layer, tiles, standing, { start: first, end }, false);
    written.start = Math.min(written.start, first);
    written.end = Math.max(written.end, end);
  }
  return collision === after.collision ? after : { ...after, collision };
}

/** Answers where it has ended: before the first mark that is another one than before, or with all of them set. */
function markCells(
  collision: boolean[],
  { data, solidities }: SolidLayer,
  tiles: readonly number[],
  standing: readonly SolidLayer[],
  { start, end }: CellRange,
  stopsAtFirst: boolean,
): number {
  for (let index = start; index < end; index += 1) {
    if (data[index] === tiles[index]) continue;
    const was = solidityOf(data[index], solidities);
    const is = solidityOf(tiles[index], solidities);
    if (!hasChanged(was, is)) continue;
    // An open part takes the mark of its house along, and leaves a door that somebody has opened.
    const canClose = collision[index] || was > OPEN_PART || is > OPEN_PART;
    const mark = canClose && isClosed(standing, index);
    if (mark === collision[index]) continue;
    if (stopsAtFirst) return index;
    collision[index] = mark;
  }
  return end;
}

const wholeOf = (cells: readonly unknown[]): CellRange => ({ start: 0, end: cells.length });
