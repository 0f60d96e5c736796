/*
 * Divides a sheet into cells of equal size and reports each cell in which an unbroken run of drawn
 * pixels along one border is longer than `allowed`. Any alpha above 0 counts as drawn.
 */
import type { ImageBuffer } from "@halvane/shared/pixels/image-buffer";
import { alphaAt } from "./picture";

interface ClippedCell {
  readonly column: number;
  readonly row: number;
  /** Number of consecutive opaque pixels along an edge. */
  readonly length: number;
}

/** Finds cells whose drawing runs along an edge, which usually means that it is cut off. */
export function findClippedCells(
  sheet: ImageBuffer,
  width: number,
  height: number,
  allowed: number,
): ClippedCell[] {
  const clipped: ClippedCell[] = [];
  for (let row = 0; row < sheet.height / height; row++) {
    for (let column = 0; column < sheet.width / width; column++) {
      const isOpaque = (x: number, y: number) => alphaAt(sheet, column * width + x, row * height + y) > 0;
      // The longest run on a single edge decides. Runs on different edges aren't added up, even if
      // they meet in a corner.
      const length = Math.max(
        longestRun(width, (x) => isOpaque(x, 0)),
        longestRun(width, (x) => isOpaque(x, height - 1)),
        longestRun(height, (y) => isOpaque(0, y)),
        longestRun(height, (y) => isOpaque(width - 1, y)),
      );
      if (length > allowed) clipped.push({ column, row, length });
    }
  }
  return clipped;
}

function longestRun(count: number, isOpaque: (place: number) => boolean): number {
  let longest = 0;
  for (let place = 0, run = 0; place < count; place++) {
    // A gap starts the count again: two opaque pixels, a gap and one more give 2, not 3.
    run = isOpaque(place) ? run + 1 : 0;
    longest = Math.max(longest, run);
  }
  return longest;
}
