import type { Overlay } from "../model/animations";
import type { Asset, AssetMetadata } from "../model/assets";
import type { Point } from "../model/identifiers";

/** The grid of a sprite sheet. Its cells are numbered row by row, starting at 0. */
export interface SpriteSheetGrid {
  frameWidth: number;
  frameHeight: number;
  columns: number;
  rows: number;
}

export interface SheetSize {
  width: number;
  height: number;
}

/** Some sheets have a thin line after each frame except the last one, so the last frame can be slightly narrower. */
const missingAtEnd = (frameLength: number) => Math.min(2, frameLength / 8);

/** How many frames fit side by side. */
export const framesAlong = (length: number, frameLength: number) =>
  Math.max(1, Math.floor((length + missingAtEnd(frameLength)) / frameLength));

/** Whether frames of this length leave part of the picture unused. */
export const hasPartialFrame = (length = 0, frameLength = 1) =>
  (length + missingAtEnd(frameLength)) % frameLength > missingAtEnd(frameLength);

export const hasPartialFrames = ({ width, height, frameWidth, frameHeight }: AssetMetadata) =>
  hasPartialFrame(width, frameWidth) || hasPartialFrame(height, frameHeight);

/**
 * Returns the sheet's grid. A sheet without frame settings is a single cell. If another program made the picture
 * wider, the new columns don't count until the author uses them, so that cells keep their numbers. New rows count
 * immediately.
 */
export function spriteSheetGrid({ metadata }: Asset, size?: SheetSize): SpriteSheetGrid {
  const width = size?.width ?? metadata.width ?? 0;
  const height = size?.height ?? metadata.height ?? 0;
  const frameWidth = metadata.frameWidth ?? (width || 1);
  const frameHeight = metadata.frameHeight ?? (height || 1);
  return {
    frameWidth,
    frameHeight,
    // Old records don't store the number of columns. At that time, only whole frames counted as columns.
    columns: metadata.columns ?? Math.max(1, Math.floor(width / frameWidth)),
    rows: height ? framesAlong(height, frameHeight) : (metadata.rows ?? 1),
  };
}

/** The number of columns that fit on the picture, whatever number the asset's record contains. */
export const columnsOnPicture = ({ metadata: { width, frameWidth = width, columns = 1 } }: Asset) =>
  width && frameWidth ? framesAlong(width, frameWidth) : columns;

/** The grid with the same cell size for a picture of a different size. */
export function gridForSize(
  { frameWidth, frameHeight }: SpriteSheetGrid,
  { width, height }: SheetSize,
): SpriteSheetGrid {
  const columns = framesAlong(width, frameWidth);
  const rows = framesAlong(height, frameHeight);
  return { frameWidth, frameHeight, columns, rows };
}

export function cellCapacity({ columns, rows }: SpriteSheetGrid): number {
  return columns * rows;
}

/** The cell's top-left corner on the sheet. */
export function cellPosition(
  { columns, frameWidth, frameHeight }: Omit<SpriteSheetGrid, "rows">,
  cell: number,
): Point {
  return { x: (cell % columns) * frameWidth, y: Math.floor(cell / columns) * frameHeight };
}

/** The number of the cell at the same place in a grid with a different number of columns. */
export const renumbered = (cell: number, columnsBefore: number, columns: number) =>
  Math.floor(cell / columnsBefore) * columns + (cell % columnsBefore);

/** Whether the sheet's picture reaches into the cell. A cropped picture may end before the cell. */
export function hasCell(sheet: Asset, cell: number): boolean {
  const grid = spriteSheetGrid(sheet);
  const { width = grid.columns * grid.frameWidth, height = grid.rows * grid.frameHeight } = sheet.metadata;
  const { x, y } = cellPosition(grid, cell);
  return x < width && y < height;
}

/** The cells of a sheet, and the position of the feet in each. */
export interface SheetCells {
  grid: Omit<SpriteSheetGrid, "rows">;
  origin: Point;
}

/** The sheet's cells. By default, the feet are at the bottom center. */
export function characterCells(asset: Asset, size?: SheetSize): SheetCells {
  const grid = spriteSheetGrid(asset, size);
  const { originX = grid.frameWidth / 2, originY = grid.frameHeight } = asset.metadata;
  return { grid, origin: { x: originX, y: originY } };
}

export const overlaySheet = ({ originX, originY }: Overlay, sheet: Asset, size: SheetSize): SheetCells => ({
  grid: spriteSheetGrid(sheet, size),
  origin: { x: originX, y: originY },
});
