import { geometryOf, tileRect } from "@halvane/shared/maps/sheet-geometry";
import type { TileDefinition, Tileset } from "@halvane/shared/model/tilesets";
import type { CSSProperties } from "react";
import { UNKNOWN_TILE } from "../drawing/tile-pictures";

/** The CSS property with the sheet's address. It is set once for all tiles. */
export const ATLAS_PROPERTY = "--map-tile-atlas";

/** The CSS property with the sheet's width in pixels, which the browser needs to scale the sheet. */
export const ATLAS_WIDTH_PROPERTY = "--map-tile-atlas-width";

/** The style of a square with one tile of the sheet, or with its color if there is no sheet. */
export function tilePreviewStyle(
  tile: TileDefinition | undefined,
  tileset: Tileset,
  sheetUrl: string,
  displaySize = 32,
): CSSProperties {
  const square = { width: displaySize, height: displaySize, flex: "none" };
  if (!tile || !sheetUrl) return { ...square, backgroundColor: tile?.color ?? UNKNOWN_TILE };
  const scale = displaySize / tileset.tileWidth;
  const cell = tileRect(geometryOf(tileset), tile.atlasIndex ?? tile.id);
  return {
    ...square,
    backgroundImage: `var(${ATLAS_PROPERTY})`,
    backgroundPosition: `${-cell.x * scale}px ${-cell.y * scale}px`,
    backgroundSize: `calc(var(${ATLAS_WIDTH_PROPERTY}) * ${scale}) auto`,
    backgroundRepeat: "no-repeat",
    imageRendering: "pixelated",
  };
}
