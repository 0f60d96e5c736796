import type { Paint } from "../../../drawing/paints";
import { inOneCell } from "../../../terrain/small/small-thing";
import { Surface } from "../../../terrain/surface";
import { TILE } from "../../../terrain/tile-size";

/** Draws an object in one cell, at the scale of characters, from the picture that fills all its cells. */
export type DrawCompact = (whole: Surface, paint: Paint) => Surface;
/** Draw functions by material id, without the pack's prefix. */
export type CompactLooks = Readonly<Record<string, DrawCompact>>;

/** Converts ranges such as "6-32 40-45" to the positions in them. The end of a range isn't included. */
const keptPlaces = (ranges: string) =>
  ranges.split(" ").flatMap((range) => {
    const [from = 0, to = 0] = range.split("-").map(Number);
    return Array.from({ length: to - from }, (_, index) => from + index);
  });

/**
 * Keeps only these columns and rows of a drawing. The object gets smaller, but its boards and handles keep their
 * size.
 */
export function keepRanges(whole: Surface, columns: string, rows: string): Surface {
  const [keptX, keptY] = [keptPlaces(columns), keptPlaces(rows)];
  if (keptX.length > TILE || keptY.length > TILE) {
    throw new Error(
      `"${columns}" by "${rows}" are ${keptX.length} by ${keptY.length} pixels, more than a cell.`,
    );
  }
  const result = new Surface(keptX.length, keptY.length);
  keptY.forEach((fromY, y) => {
    keptX.forEach((fromX, x) => {
      if (whole.solid(fromX, fromY)) result.putFrom(x, y, whole, fromX, fromY);
    });
  });
  return result;
}

export const excerpt =
  (columns: string, rows: string): DrawCompact =>
  (whole) =>
    inOneCell(keepRanges(whole, columns, rows).outline());

/** Like `excerpt`, for objects that continue in the next cell. Several of these in a row look like one object. */
export const joining =
  (columns: string, rows: string): DrawCompact =>
  (whole) =>
    inOneCell(keepRanges(whole, columns, rows));

/** Scales down part of a drawing, for plants and debris, which can have any size. */
export const smaller =
  (x: number, y: number, width: number, height: number): DrawCompact =>
  (whole) =>
    inOneCell(whole.crop(x, y, width, height));
