import { geometryOf, tileRect } from "@halvane/shared/maps/sheet-geometry";
import type { TileDefinition, Tileset } from "@halvane/shared/model/tilesets";
import type { CSSProperties } from "react";
import { UNKNOWN_TILE } from "../drawing/tile-pictures";

/** The style property that holds the sheet's address once, however many tiles are shown from it. */
export const ATLAS_PROPERTY = "--map-tile-atlas";

/** And its width in pixels, which tells how much the browser has to enlarge it. */
export const ATLAS_WIDTH_PROPERTY = "--map-tile-atlas-width";

/** A square that shows one tile of the sheet, or its colour when there is none. */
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
