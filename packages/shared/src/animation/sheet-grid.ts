import { z } from "zod";
import type { Overlay } from "../model/animations";
import type { Asset } from "../model/assets";
import type { Point } from "../model/identifiers";

const count = z.int().min(1);

/** How a sheet is cut. Its cells are numbered row by row from 0. */
export const SpriteSheetGridSchema = z.object({
  frameWidth: count,
  frameHeight: count,
  columns: count,
  rows: count,
});
export type SpriteSheetGrid = z.infer<typeof SpriteSheetGridSchema>;

export interface SheetSize {
  width: number;
  height: number;
}

/** What the record declares wins over the measured picture; a sheet that declares nothing is a single cell. */
export function spriteSheetGrid({ metadata }: Asset, size?: SheetSize): SpriteSheetGrid {
  const width = size?.width ?? metadata.width ?? 0;
  const height = size?.height ?? metadata.height ?? 0;
  const frameWidth = metadata.frameWidth ?? (width || 1);
  const frameHeight = metadata.frameHeight ?? (height || 1);
  return {
    frameWidth,
    frameHeight,
    columns: metadata.columns ?? Math.max(1, Math.floor(width / frameWidth)),
    rows: metadata.rows ?? Math.max(1, Math.floor(height / frameHeight)),
  };
}

/** Cells of the same size on a picture of another. */
export function recut(
  { frameWidth, frameHeight }: SpriteSheetGrid,
  { width, height }: SheetSize,
): SpriteSheetGrid {
  const columns = Math.max(1, Math.floor(width / frameWidth));
  const rows = Math.max(1, Math.floor(height / frameHeight));
  return { frameWidth, frameHeight, columns, rows };
}

export function cellCapacity({ columns, rows }: SpriteSheetGrid): number {
  return columns * rows;
}

/** The cell's top left corner on the sheet. */
export function cellPosition(
  { columns, frameWidth, frameHeight }: Omit<SpriteSheetGrid, "rows">,
  cell: number,
): Point {
  return { x: (cell % columns) * frameWidth, y: Math.floor(cell / columns) * frameHeight };
}

/** The cells of a sheet, and where the figure's feet are in each. */
export interface SheetCells {
  grid: Omit<SpriteSheetGrid, "rows">;
  origin: Point;
}

/** The feet are at a cell's bottom centre unless the record says otherwise. */
export function figureSheet(asset: Asset, size?: SheetSize): SheetCells {
  const grid = spriteSheetGrid(asset, size);
  const { originX = grid.frameWidth / 2, originY = grid.frameHeight } = asset.metadata;
  return { grid, origin: { x: originX, y: originY } };
}

export function overlaySheet(
  { frameWidth, frameHeight, originX, originY }: Overlay,
  { width }: SheetSize,
): SheetCells {
  const columns = Math.floor(width / frameWidth);
  return { grid: { frameWidth, frameHeight, columns }, origin: { x: originX, y: originY } };
}
