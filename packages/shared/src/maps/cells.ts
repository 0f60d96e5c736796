import type { GameMap } from "../model/maps";

/** What a cell reads as when a damaged map lacks its entry. */
export const EMPTY_TILE = -1;
export const NO_REGION = 0;
export const LAST_REGION = 255;

export interface Cell {
  x: number;
  y: number;
}

type MaybeCell = Readonly<Cell> | null | undefined;
export const isSameCell = (one: MaybeCell, other: MaybeCell) => one?.x === other?.x && one?.y === other?.y;

/** The position of a cell in every per-cell list of the map, or -1 off the map. */
export function mapIndex(map: Pick<GameMap, "width" | "height">, x: number, y: number): number {
  return x < 0 || y < 0 || x >= map.width || y >= map.height ? -1 : y * map.width + x;
}

export function boundRegion(regionId: number): number {
  return Math.min(LAST_REGION, Math.max(NO_REGION, Math.trunc(regionId)));
}

/** A copy to write into. A list that is too short is filled up first, so that no write leaves a gap. */
export function copyCells<T>(cells: readonly T[], cellCount: number, empty: T): T[] {
  const copy = cells.slice();
  while (copy.length < cellCount) copy.push(empty);
  return copy;
}
