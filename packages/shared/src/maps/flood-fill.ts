import type { GameMap } from "../model/maps";
import { copyCells, EMPTY_TILE, mapIndex } from "./cells";

/** Whether a cell with this tile belongs to the area that is filled from the start tile. */
export type TileMatcher = (tileId: number, startTileId: number) => boolean;

/** Fills the area of like tiles around a cell on one layer; areas that touch only at corners stay apart. */
export function floodFillRegion(
  map: GameMap,
  layerId: string,
  x: number,
  y: number,
  tileId: number,
  tolerance = 0,
  matchesTile?: TileMatcher,
): GameMap {
  const layer = map.layers.find((candidate) => candidate.id === layerId);
  const startIndex = mapIndex(map, x, y);
  if (!layer || layer.locked || startIndex < 0) return map;
  const startTileId = layer.data[startIndex] ?? EMPTY_TILE;
  if (startTileId === tileId) return map;

  const reach = Math.max(0, tolerance);
  const matches = matchesTile ?? ((id: number, start: number) => Math.abs(id - start) <= reach);
  const belongs = rememberAnswers((id) => matches(id, startTileId));
  const data = copyCells(layer.data, map.width * map.height, EMPTY_TILE);
  fillArea(data, map.width, map.height, startIndex, tileId, belongs);
  return {
    ...map,
    layers: map.layers.map((candidate) => (candidate === layer ? { ...layer, data } : candidate)),
  };
}

function fillArea(
  data: number[],
  width: number,
  height: number,
  startIndex: number,
  tileId: number,
  belongs: (tileId: number) => boolean,
): void {
  // Each cell is marked when it is put on the list, so the list never outgrows the map.
  const seen = new Uint8Array(width * height);
  const pending = new Int32Array(width * height);
  let pendingCount = 0;
  const visit = (index: number) => {
    if (seen[index]) return;
    seen[index] = 1;
    if (belongs(data[index]!)) pending[pendingCount++] = index;
  };
  visit(startIndex);
  while (pendingCount > 0) {
    const index = pending[--pendingCount]!;
    const column = index % width;
    data[index] = tileId;
    if (column + 1 < width) visit(index + 1);
    if (column > 0) visit(index - 1);
    if (index + width < seen.length) visit(index + width);
    if (index >= width) visit(index - width);
  }
}

/** A matcher may look tiles up; large areas hold few different tiles, so it is asked once for each. */
function rememberAnswers(ask: (tileId: number) => boolean): (tileId: number) => boolean {
  const answers = new Map<number, boolean>();
  return (tileId) => {
    let answer = answers.get(tileId);
    if (answer === undefined) {
      answer = ask(tileId);
      answers.set(tileId, answer);
    }
    return answer;
  };
}
