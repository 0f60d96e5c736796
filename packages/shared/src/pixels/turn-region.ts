import type { ImageBuffer } from "./image-buffer";
import { cloneImage, type PixelRegion, readRegion, regionPoints, writeRegion } from "./pixel-buffer";

/** Rearranges a region's pixels. `source` returns the index, in the region, of the pixel to copy to (x, y). */
function rearrange(
  image: ImageBuffer,
  region: PixelRegion,
  source: (x: number, y: number) => number,
): ImageBuffer {
  const colors = readRegion(image, region);
  const places = regionPoints({ ...region, x: 0, y: 0 });
  const turned = cloneImage(image);
  writeRegion(
    turned,
    region,
    places.map(({ x, y }) => colors[source(x, y)]!),
  );
  return turned;
}

export function flipRegion(
  image: ImageBuffer,
  region: PixelRegion,
  axis: "horizontal" | "vertical",
): ImageBuffer {
  const { width, height } = region;
  return rearrange(image, region, (x, y) =>
    axis === "horizontal" ? y * width + width - 1 - x : (height - 1 - y) * width + x,
  );
}

/** Rotates a region by 90 degrees clockwise. Only squares can be rotated in place. */
export function rotateRegion(image: ImageBuffer, region: PixelRegion): ImageBuffer {
  const { width, height } = region;
  if (width !== height) return image;
  return rearrange(image, region, (x, y) => (height - 1 - x) * width + y);
}
