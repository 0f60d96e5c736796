import type { Tileset } from "../model/tilesets";

/** The grid that divides a tileset's picture into tiles, in pixels. */
export type SheetGeometry = Pick<Tileset, "tileWidth" | "tileHeight" | "margin" | "spacing" | "columns">;

export function geometryOf(tileset: SheetGeometry): SheetGeometry {
  const { tileWidth, tileHeight, margin, spacing, columns } = tileset;
  return { tileWidth, tileHeight, margin, spacing, columns };
}

/** The rectangle of a tile on the sheet. Pass its `atlasIndex`, or its id if it has none. */
export function tileRect(
  geometry: SheetGeometry,
  index: number,
): { x: number; y: number; width: number; height: number } {
  const { tileWidth, tileHeight, margin, spacing } = geometry;
  const columns = Math.max(1, geometry.columns);
  return {
    x: margin + (index % columns) * (tileWidth + spacing),
    y: margin + Math.floor(index / columns) * (tileHeight + spacing),
    width: tileWidth,
    height: tileHeight,
  };
}

/** How many whole tiles fit on a picture of this size. */
export function sheetCapacity(
  geometry: SheetGeometry,
  sheetWidth: number,
  sheetHeight: number,
): { columns: number; rows: number; total: number } {
  const { tileWidth, tileHeight, margin, spacing } = geometry;
  const fit = (length: number, tile: number) =>
    Math.max(0, Math.floor((length - 2 * margin + spacing) / (tile + spacing)));
  const columns = fit(sheetWidth, tileWidth);
  const rows = fit(sheetHeight, tileHeight);
  return { columns, rows, total: columns * rows };
}
