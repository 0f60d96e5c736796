import { cellPosition, type SpriteSheetGrid } from "@halvane/shared/animation/sheet-grid";
import { cssUrl } from "@halvane/shared/assets/css-url";
import type { CSSProperties } from "react";
import type { AssetImage } from "./asset-image";

/** The CSS of a box that shows one frame of a sheet, by default the first. */
export function cellStyle(
  { image, url }: AssetImage,
  grid: SpriteSheetGrid,
  scale: number,
  cell = 0,
): CSSProperties {
  const { x, y } = cellPosition(grid, cell);
  return {
    width: grid.frameWidth * scale,
    height: grid.frameHeight * scale,
    backgroundImage: cssUrl(url),
    backgroundRepeat: "no-repeat",
    backgroundSize: `${image.naturalWidth * scale}px ${image.naturalHeight * scale}px`,
    backgroundPosition: `${-x * scale}px ${-y * scale}px`,
  };
}
