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
const USUAL_TILES = 10_000;

/** Of a cell: whether it belongs to the area is asked once. */
const UNKNOWN = 0;
const OPEN = 1;
const DONE = 2;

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
  const open = (index: number) => {
    if (states[index] === UNKNOWN) states[index] = belongs(data[index]!) ? OPEN : DONE;
    return states[index] === OPEN;
  };
  const pending = [startIndex];

  const listRuns = (first: number, last: number) => {
    if (first < 0 || first >= states.length) return;
    let inRun = false;
    for (let index = first; index <= last; index += 1) {
      const isOpen = open(index);
      if (isOpen && !inRun) pending.push(index);
      inRun = isOpen;
    }
  };

  while (pending.length > 0) {
    const index = pending.pop()!;
    if (!open(index)) continue;
    const rowStart = index - (index % width);
    let first = index;
    let last = index;
    while (first > rowStart && open(first - 1)) first -= 1;
    while (last < rowStart + width - 1 && open(last + 1)) last += 1;
    states.fill(DONE, first, last + 1);
    data.fill(tileId, first, last + 1);
    listRuns(first - width, last - width);
    listRuns(first + width, last + width);
  }
}

/** A matcher may look tiles up; large areas hold few different tiles, so it is asked once for each. */
function rememberAnswers(ask: (tileId: number) => boolean): (tileId: number) => boolean {
  const answers = new Array<boolean | undefined>(USUAL_TILES);
  return (tileId) => {
    answers[tileId - EMPTY_TILE] ??= ask(tileId);
    return answers[tileId - EMPTY_TILE]!;
  };
}
