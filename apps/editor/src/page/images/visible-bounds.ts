import type { PixelRegion } from "@halvane/shared/pixels/pixel-buffer";
import type { PixelImage } from "../map/drawing/pixels";

/** The smallest rectangle around everything visible in a picture, or undefined if it is empty. */
export function visibleBounds({ width, pixels }: PixelImage): PixelRegion | undefined {
  let left = width;
  let right = -1;
  let top = -1;
  let bottom = -1;
  for (const [place, pixel] of pixels.entries()) {
    if (pixel >>> 24 === 0) continue;
    const x = place % width;
    left = Math.min(left, x);
    right = Math.max(right, x);
    bottom = Math.floor(place / width);
    if (top < 0) top = bottom;
  }
  return right < 0 ? undefined : { x: left, y: top, width: right - left + 1, height: bottom - top + 1 };
}
