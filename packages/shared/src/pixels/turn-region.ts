import type { ImageBuffer } from "./image-buffer";
import { cloneImage, type PixelRegion, readRegion, regionPoints, writeRegion } from "./pixel-buffer";

/** Puts into every place of the region the colour of another one, both counted from its corner. */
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

/** A quarter turn clockwise; only a square fits into its own place. */
export function rotateRegion(image: ImageBuffer, region: PixelRegion): ImageBuffer {
  const { width, height } = region;
  if (width !== height) return image;
  return rearrange(image, region, (x, y) => (height - 1 - x) * width + y);
}
