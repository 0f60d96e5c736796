import type { GameMap } from "../model/maps";
import { copyCells, EMPTY_TILE, mapIndex } from "./cells";

/** Whether a tile belongs to the area around the start tile. */
export type TileMatcher = (tileId: number, startTileId: number) => boolean;

/** Fills the connected area of matching tiles around a cell on one layer. Diagonal neighbors aren't connected. */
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
  // A matcher can also match other tiles, which still have to be filled.
  if (startTileId === tileId && !matchesTile) return map;

  const reach = Math.max(0, tolerance);
  const matches = matchesTile ?? ((id: number, start: number) => Math.abs(id - start) <= reach);
  const belongs = cacheMatches((id) => matches(id, startTileId));
  const data = copyCells(layer.data, map.width * map.height, EMPTY_TILE);
  fillArea(data, map.width, map.height, startIndex, tileId, belongs);
  return {
    ...map,
    layers: map.layers.map((candidate) => (candidate === layer ? { ...layer, data } : candidate)),
  };
}

/** Arrays are fastest if they never have to grow. */
const DEFAULT_TILES = 10_000;

/** An open cell belongs to the area and isn't filled yet. */
const CLOSED = 0;
const OPEN = 1;

/** Fills row by row (scanline). `pending` only contains the first cell of each run in the rows above and below. */
function fillArea(
  data: number[],
  width: number,
  height: number,
  startIndex: number,
  tileId: number,
  belongs: (tileId: number) => boolean,
): void {
  const states = new Uint8Array(width * height);
  const classifiedRows = new Uint8Array(height);
  const pending: number[] = [];

  const classifyRow = (row: number) => {
    if (classifiedRows[row]) return;
    classifiedRows[row] = 1;
    const end = (row + 1) * width;
    let tile: number | undefined;
    let state = CLOSED;
    for (let index = row * width; index < end; index += 1) {
      const next = data[index]!;
      // Reuses the last result, because most cells have the same tile as the one before.
      if (next !== tile) state = belongs(next) ? OPEN : CLOSED;
      tile = next;
      states[index] = state;
    }
  };
  const addRuns = (row: number, first: number, last: number) => {
    if (row < 0 || row >= height) return;
    classifyRow(row);
    let before = CLOSED;
    for (let index = row * width + first; index <= row * width + last; index += 1) {
      const state = states[index]!;
      if (state > before) pending.push(index);
      before = state;
    }
  };

  const startRow = Math.floor(startIndex / width);
  addRuns(startRow, startIndex % width, startIndex % width);
  while (pending.length > 0) {
    const index = pending.pop()!;
    if (states[index] === CLOSED) continue;
    const row = Math.floor(index / width);
    const rowStart = row * width;
    let first = index;
    let last = index;
    while (first > rowStart && states[first - 1] === OPEN) first -= 1;
    while (last < rowStart + width - 1 && states[last + 1] === OPEN) last += 1;
    states.fill(CLOSED, first, last + 1);
    data.fill(tileId, first, last + 1);
    addRuns(row - 1, first - rowStart, last - rowStart);
    addRuns(row + 1, first - rowStart, last - rowStart);
  }
}

/** Caches a matcher's results by tile id. Matchers can be slow, and large areas have few different tiles. */
function cacheMatches(matches: (tileId: number) => boolean): (tileId: number) => boolean {
  const results = new Array<boolean | undefined>(DEFAULT_TILES);
  return (tileId) => {
    results[tileId - EMPTY_TILE] ??= matches(tileId);
    return results[tileId - EMPTY_TILE]!;
  };
}
