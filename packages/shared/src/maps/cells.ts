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

/** The indices of the cells beside, above and below a cell. */
export function neighbors(map: Pick<GameMap, "width" | "height">, cell: number): number[] {
  const x = cell % map.width;
  const y = Math.floor(cell / map.width);
  return [
    mapIndex(map, x + 1, y),
    mapIndex(map, x - 1, y),
    mapIndex(map, x, y + 1),
    mapIndex(map, x, y - 1),
  ].filter((index) => index >= 0);
}

/** Whether the cell is in the map's first or last row or column. */
export const isAtEdge = ({ width, height }: Pick<GameMap, "width" | "height">, { x, y }: Readonly<Cell>) =>
  x === 0 || y === 0 || x === width - 1 || y === height - 1;

export function boundRegion(regionId: number): number {
  return Math.min(LAST_REGION, Math.max(NO_REGION, Math.trunc(regionId)));
}

/** Copies that were made in advance, by their original lists. */
const preparedCopies = new WeakMap<readonly unknown[], unknown[]>();

export const hasPreparedCopy = (cells: readonly unknown[]) => preparedCopies.has(cells);
export const dropPreparedCopy = (cells: readonly unknown[]) => preparedCopies.delete(cells);

/** Copies a list in advance, because copying millions of cells takes longer than a frame. */
export function prepareCopy(cells: readonly unknown[], copy = cells.slice()): void {
  preparedCopies.set(cells, copy);
}

/**
 * Copies a cell list for editing, or returns its prepared copy. If the list is too short, empty cells are added, so that
 * writing leaves no gap.
 */
export function copyCells<T>(cells: readonly T[], cellCount: number, empty: T): T[] {
  const copy = (preparedCopies.get(cells) as T[] | undefined) ?? cells.slice();
  preparedCopies.delete(cells);
  while (copy.length < cellCount) copy.push(empty);
  return copy;
}
