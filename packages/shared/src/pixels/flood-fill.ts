import { nearColor, sameColor } from "./color-matching";
import type { ImageBuffer } from "./image-buffer";
import { cloneImage, getPixel, inside, packColor, packedPixels, type RgbaColor } from "./pixel-buffer";

/** Fills the connected area of pixels whose colors are similar to that of the clicked pixel. */
export function floodFill(
  image: ImageBuffer,
  x: number,
  y: number,
  color: RgbaColor,
  tolerance = 0,
): ImageBuffer {
  const start = getPixel(image, x, y);
  if (!inside(image, x, y) || sameColor(start, color)) return image;

  const filled = cloneImage(image);
  const { width } = image;
  const before = packedPixels(image);
  const after = packedPixels(filled);
  const paint = packColor(color);
  const isNear = nearColor(start, tolerance);
  const visited = new Uint8Array(before.length);
  const isOpen = (index: number) => visited[index] === 0 && isNear(before[index]!);

  // Fills whole runs of a row at once. The stack has one entry for each run above and below.
  const stack = [y * width + x];
  while (stack.length > 0) {
    const seed = stack.pop()!;
    if (!isOpen(seed)) continue;
    const rowStart = seed - (seed % width);
    const rowEnd = rowStart + width;
    let left = seed;
    while (left > rowStart && isOpen(left - 1)) left -= 1;
    let right = seed + 1;
    while (right < rowEnd && isOpen(right)) right += 1;
    visited.fill(1, left, right);
    after.fill(paint, left, right);
    for (const step of [-width, width]) {
      if (left + step < 0 || left + step >= before.length) continue;
      let isInRun = false;
      for (let index = left + step; index < right + step; index += 1) {
        const opens = isOpen(index);
        if (opens && !isInRun) stack.push(index);
        isInRun = opens;
      }
    }
  }
  return filled;
}
