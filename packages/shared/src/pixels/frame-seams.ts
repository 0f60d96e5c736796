/*
 * Repairs a sheet cell by cell. The exported function walks the frame grid on one cloned image,
 * and a helper scans each cell from top to bottom and writes into that clone. The number of closed
 * gaps decides whether the caller gets the clone or its own image object back.
 */
import type { ImageBuffer } from "./image-buffer";
import { cloneImage, type PixelRegion, packedPixels } from "./pixel-buffer";

export interface SeamRepairResult {
  image: ImageBuffer;
  repaired: number;
}

/** Pixels with less alpha count as empty. */
const FAINTEST_ALPHA = 9;

/**
 * Closes thin empty rows that cut a character in two, in every whole frame of a sheet. Where there are pixels above
 * and below, the gap gets the color from above.
 */
export function repairFrameSeams(
  image: ImageBuffer,
  frameWidth: number,
  frameHeight: number,
  maximumSeamHeight = 2,
): SeamRepairResult {
  if (frameWidth <= 0 || frameHeight <= 0) return { image, repaired: 0 };
  const columns = Math.floor(image.width / frameWidth);
  const rows = Math.floor(image.height / frameHeight);
  const mended = cloneImage(image);
  let repaired = 0;
  for (let cell = 0; cell < columns * rows; cell += 1) {
    const x = (cell % columns) * frameWidth;
    const y = Math.floor(cell / columns) * frameHeight;
    repaired += repairFrame(mended, { x, y, width: frameWidth, height: frameHeight }, maximumSeamHeight);
  }
  return repaired > 0 ? { image: mended, repaired } : { image, repaired };
}

function repairFrame(image: ImageBuffer, frame: PixelRegion, maximumSeamHeight: number): number {
  const pixels = packedPixels(image);
  const isFilled = (x: number, y: number) => pixels[y * image.width + x]! >>> 24 >= FAINTEST_ALPHA;
  const columns = Array.from({ length: frame.width }, (_, column) => frame.x + column);
  let repaired = 0;
  // The last row so far with a filled pixel. It is undefined until the first one, so empty rows
  // above a character don't count as a gap.
  let above: number | undefined;
  for (let y = frame.y; y < frame.y + frame.height; y += 1) {
    if (!columns.some((x) => isFilled(x, y))) continue;
    // Filled rows 10 and 13 have a gap of 2, which the default maximum closes. Rows 10 and 14 have
    // a gap of 3, which stays open.
    const gap = above === undefined ? 0 : y - above - 1;
    if (above !== undefined && gap > 0 && gap <= maximumSeamHeight) {
      const top = above;
      // Columns that are filled on only one side of the gap stay unchanged.
      const joined = columns.filter((x) => isFilled(x, top) && isFilled(x, y));
      for (const x of joined) {
        for (let row = top + 1; row < y; row += 1)
          pixels[row * image.width + x] = pixels[top * image.width + x]!;
      }
      if (joined.length > 0) repaired += 1;
    }
    above = y;
  }
  return repaired;
}
