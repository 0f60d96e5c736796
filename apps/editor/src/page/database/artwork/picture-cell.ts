import { cellPosition, type SpriteSheetGrid, spriteSheetGrid } from "@halvane/shared/animation/sheet-grid";
import type { Asset } from "@halvane/shared/model/assets";
import type { CSSProperties } from "react";
import { cssUrl } from "../../images/asset-image";

const ROLES_WITH_FRAMES = new Set(["sprite-sheet", "effect", "projectile"]);

/** How a sheet is cut; nothing for a picture that is shown whole. */
export function gridOf(asset: Asset): SpriteSheetGrid | undefined {
  const { role, frameWidth, frameHeight, width, height } = asset.metadata;
  if (!(frameWidth ?? width) || !(frameHeight ?? height) || !ROLES_WITH_FRAMES.has(role ?? "")) return;
  return spriteSheetGrid(asset);
}

/** A box that shows one cell of a sheet, the first unless told otherwise. */
export function cellStyle(
  { metadata }: Asset,
  grid: SpriteSheetGrid,
  url: string,
  scale: number,
  cell = 0,
): CSSProperties {
  const { frameWidth, frameHeight } = grid;
  const { width = frameWidth, height = frameHeight } = metadata;
  const { x, y } = cellPosition(grid, cell);
  return {
    width: frameWidth * scale,
    height: frameHeight * scale,
    backgroundImage: cssUrl(url),
    backgroundRepeat: "no-repeat",
    backgroundSize: `${width * scale}px ${height * scale}px`,
    backgroundPosition: `${-x * scale}px ${-y * scale}px`,
  };
}
