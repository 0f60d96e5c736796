import type { GameMap } from "../model/maps";

/** The tile of an empty cell, and of cells missing from a damaged map. */
export const EMPTY_TILE = -1;
export const NO_REGION = 0;
export const LAST_REGION = 255;

export interface Cell {
  x: number;
  y: number;
}

type MaybeCell = Readonly<Cell> | null | undefined;
export const isSameCell = (one: MaybeCell, other: MaybeCell) => one?.x === other?.x && one?.y === other?.y;

/** The index of a cell in the map's cell lists, or -1 if it's outside the map. */
export function mapIndex(map: Pick<GameMap, "width" | "height">, x: number, y: number): number {
  return x < 0 || y < 0 || x >= map.width || y >= map.height ? -1 : y * map.width + x;
}

export function boundRegion(regionId: number): number {
  return Math.min(LAST_REGION, Math.max(NO_REGION, Math.trunc(regionId)));
}

/** Copies a cell list for editing. If it's too short, empty cells are added, so that writing leaves no gap. */
export function copyCells<T>(cells: readonly T[], cellCount: number, empty: T): T[] {
  const copy = cells.slice();
  while (copy.length < cellCount) copy.push(empty);
  return copy;
}
