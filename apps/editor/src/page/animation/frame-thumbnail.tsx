import { spriteSheetGrid } from "@halvane/shared/animation/sheet-grid";
import type { Asset } from "@halvane/shared/model/assets";
import type { AssetImage } from "../images/asset-image";
import { cellStyle } from "../images/cell-style";

const LARGEST = { width: 48, height: 58 };

interface FrameThumbnailProps {
  sheet: Asset;
  picture: AssetImage | undefined;
  cell: number;
  mirrored: boolean;
  /** Times the size that fits the timeline. */
  enlarged?: number;
}

export function FrameThumbnail({ sheet, picture, cell, mirrored, enlarged = 1 }: FrameThumbnailProps) {
  if (!picture) return <span className="frame-thumbnail frame-thumbnail-empty" />;
  const grid = spriteSheetGrid(sheet, picture.image);
  const fitting = Math.min(1, LARGEST.width / grid.frameWidth, LARGEST.height / grid.frameHeight);
  const style = {
    ...cellStyle(picture, grid, fitting * enlarged, cell),
    transform: mirrored ? "scaleX(-1)" : undefined,
  };
  return <span className="frame-thumbnail" style={style} />;
}
