import { cellPosition, spriteSheetGrid } from "@halvane/shared/animation/sheet-grid";
import type { Asset } from "@halvane/shared/model/assets";
import type { CSSProperties } from "react";
import { type AssetImage, cssUrl } from "../images/asset-image";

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
  const { image, url } = picture;
  const grid = spriteSheetGrid(sheet, image);
  const { x, y } = cellPosition(grid, cell);
  const fitting = Math.min(1, LARGEST.width / grid.frameWidth, LARGEST.height / grid.frameHeight);
  const scale = fitting * enlarged;
  const style: CSSProperties = {
    width: grid.frameWidth * scale,
    height: grid.frameHeight * scale,
    backgroundImage: cssUrl(url),
    backgroundSize: `${image.naturalWidth * scale}px ${image.naturalHeight * scale}px`,
    backgroundPosition: `${-x * scale}px ${-y * scale}px`,
    transform: mirrored ? "scaleX(-1)" : undefined,
  };
  return <span className="frame-thumbnail" style={style} />;
}
