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
  // Without a matcher nothing but this tile would be found.
  if (startTileId === tileId && !matchesTile) return map;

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

/** A list is fastest where it needn't grow. */
const DEFAULT_TILES = 10_000;

/** Whether a cell belongs to the area and is still to be filled. */
const CLOSED = 0;
const OPEN = 1;

/** Goes along whole rows; only where a run of cells begins above or below is put on the list. */
function fillArea(
  data: number[],
  width: number,
  height: number,
  startIndex: number,
  tileId: number,
  belongs: (tileId: number) => boolean,
): void {
  const states = new Uint8Array(width * height);
  const knownRows = new Uint8Array(height);
  const pending: number[] = [];

  const know = (row: number) => {
    if (knownRows[row]) return;
    knownRows[row] = 1;
    const end = (row + 1) * width;
    let tile: number | undefined;
    let state = CLOSED;
    for (let index = row * width; index < end; index += 1) {
      const next = data[index]!;
      // Most cells are like the one before.
      if (next !== tile) state = belongs(next) ? OPEN : CLOSED;
      tile = next;
      states[index] = state;
    }
  };
  const listRuns = (row: number, first: number, last: number) => {
    if (row < 0 || row >= height) return;
    know(row);
    let before = CLOSED;
    for (let index = row * width + first; index <= row * width + last; index += 1) {
      const state = states[index]!;
      if (state > before) pending.push(index);
      before = state;
    }
  };

  const startRow = Math.floor(startIndex / width);
  listRuns(startRow, startIndex % width, startIndex % width);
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
    listRuns(row - 1, first - rowStart, last - rowStart);
    listRuns(row + 1, first - rowStart, last - rowStart);
  }
}

/** A matcher may look tiles up; large areas hold few different tiles, so it is asked once for each. */
function rememberAnswers(ask: (tileId: number) => boolean): (tileId: number) => boolean {
  const answers = new Array<boolean | undefined>(DEFAULT_TILES);
  return (tileId) => {
    answers[tileId - EMPTY_TILE] ??= ask(tileId);
    return answers[tileId - EMPTY_TILE]!;
  };
}
