import type { Asset } from "@halvane/shared/model/assets";
import { cellStyle } from "../../images/cell-style";
import { useAssetImage } from "../../images/use-asset-image";
import { gridOf } from "./cell-grid";

interface ThumbnailProps {
  asset: Asset;
  /** The width and height that the picture is fitted into. */
  size: number;
  cell?: number;
}

/**
 * Enlarges the characters that ship with the editor, because their frames have wide margins. An author's frames may
 * have none.
 */
const FIGURE_ZOOM = 1.5;

/** A small picture of an asset, or of one cell of a sheet. */
export function Thumbnail({ asset, size, cell }: ThumbnailProps) {
  const { image } = useAssetImage(asset);
  const grid = gridOf(asset);
  const hasRoom = asset.metadata.role === "sprite-sheet" && asset.source === "original";
  const zoom = hasRoom ? FIGURE_ZOOM : 1;
  return (
    <span className="thumbnail" style={{ width: size, height: size }} aria-hidden="true">
      {image && !grid && <img src={image.url} alt="" />}
      {image && grid && (
        <span
          style={cellStyle(image, grid, (zoom * size) / Math.max(grid.frameWidth, grid.frameHeight), cell)}
        />
      )}
    </span>
  );
}
