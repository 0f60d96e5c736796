import { geometryOf, tileRect } from "@halvane/shared/maps/sheet-geometry";
import type { TileDefinition, Tileset } from "@halvane/shared/model/tilesets";
import type { CSSProperties } from "react";
import { UNKNOWN_TILE } from "../drawing/tile-pictures";

/** The style property that holds the sheet's address once, however many tiles are shown from it. */
export const ATLAS_PROPERTY = "--map-tile-atlas";

/** A square that shows one tile of the sheet, or its colour when there is none. */
export function tilePreviewStyle(
  tile: TileDefinition | undefined,
  tileset: Tileset,
  sheetUrl: string,
  displaySize = 32,
): CSSProperties {
  const square = { width: displaySize, height: displaySize, flex: "none" };
  if (!tile || !sheetUrl) return { ...square, backgroundColor: tile?.color ?? UNKNOWN_TILE };
  const { tileWidth, margin, spacing, columns } = tileset;
  const scale = displaySize / tileWidth;
  const cell = tileRect(geometryOf(tileset), tile.atlasIndex ?? tile.id);
  const sheetWidth = 2 * margin + columns * tileWidth + Math.max(0, columns - 1) * spacing;
  return {
    ...square,
    backgroundImage: `var(${ATLAS_PROPERTY})`,
    backgroundPosition: `${-cell.x * scale}px ${-cell.y * scale}px`,
    backgroundSize: `${sheetWidth * scale}px auto`,
    backgroundRepeat: "no-repeat",
    imageRendering: "pixelated",
  };
}
