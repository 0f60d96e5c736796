import type { Paint } from "../../../drawing/paints";
import { inOneCell } from "../../../terrain/small/small-thing";
import { Surface } from "../../../terrain/surface";
import { TILE } from "../../../terrain/tile-size";

/** Draws a thing in one cell, at the scale of people, from the picture that fills all its cells. */
export type DrawCompact = (whole: Surface, paint: Paint) => Surface;
/** By material id without the pack's own. */
export type CompactLooks = Readonly<Record<string, DrawCompact>>;

/** The places "from-to" that remain, `to` not included. */
const keptPlaces = (ranges: string) =>
  ranges.split(" ").flatMap((range) => {
    const [from = 0, to = 0] = range.split("-").map(Number);
    return Array.from({ length: to - from }, (_, index) => from + index);
  });

/** Leaves whole columns and rows out of a drawing: a smaller thing, whose boards and handles keep their size. */
export function takeOut(whole: Surface, columns: string, rows: string): Surface {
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
    inOneCell(takeOut(whole, columns, rows).outline());

/** As `excerpt`, for what goes on in the next cell: several in a row make one long thing. */
export const joining =
  (columns: string, rows: string): DrawCompact =>
  (whole) =>
    inOneCell(takeOut(whole, columns, rows));

/** For what grows or lies about in any size: the drawing within the rectangle, made smaller. */
export const smaller =
  (x: number, y: number, width: number, height: number): DrawCompact =>
  (whole) =>
    inOneCell(whole.crop(x, y, width, height));
