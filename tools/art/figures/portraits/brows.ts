/*
 * Turns a few heights into a pair of brows, each a curved band tested pixel by pixel and painted
 * as a shape on the card. Heights count upward from y = 64, so a larger number means a higher
 * brow.
 */
import type { RampName } from "../../drawing/palette";
import type { Card } from "./card";
import type { Shape } from "./shapes";

/** Heights above the middle of the eye, and the brow's thickness, in pixels. */
interface BrowShape {
  readonly inner: number;
  readonly middle: number;
  readonly outer: number;
  readonly thickness: number;
  /** Raises only the near brow. */
  readonly raise?: number;
}

export const BROW_SHAPES = {
  calm: { inner: 11, middle: 13, outer: 10.4, thickness: 1.9 },
  fine: { inner: 11, middle: 13.2, outer: 10.6, thickness: 1.2 },
  bold: { inner: 9.6, middle: 12, outer: 11, thickness: 2.8 },
  stern: { inner: 7.4, middle: 10.6, outer: 10.6, thickness: 3 },
  cunning: { inner: 8.8, middle: 12.4, outer: 11.6, thickness: 1.7, raise: 2.6 },
  worried: { inner: 13, middle: 12.6, outer: 9, thickness: 1.5 },
  bushy: { inner: 9.4, middle: 12, outer: 8, thickness: 4 },
} as const satisfies Record<string, BrowShape>;

export type BrowShapeName = keyof typeof BROW_SHAPES;

/** Draws the brows over the fringe. */
export function drawBrows(card: Card, shape: BrowShape, ramp: RampName, tone: number): void {
  const { inner, middle, outer, thickness, raise = 0 } = shape;
  // `from` is the inner end, `to` the outer one. The first brow runs leftward, yet `t` still goes
  // from 0 to 1: x = 45.5 gives -5.5 / -11 = 0.5.
  for (const { from, to, lift } of [
    { from: 51, to: 40, lift: 0 },
    { from: 62.4, to: 76.4, lift: raise },
  ]) {
    const brow: Shape = (x, y) => {
      const t = (x - from) / (to - from);
      if (t < 0 || t > 1) return false;
      const height =
        t < 0.55
          ? inner + (middle - inner) * Math.sin((t / 0.55) * 1.57)
          : middle + (outer - middle) * ((t - 0.55) / 0.45) ** 1.6;
      // Tapers to 40% at the outer end. The minimum of 0.55 below keeps the band 1.1 pixels high,
      // so thin ends do not break into gaps.
      const half = (thickness / 2) * (t < 0.6 ? 1 : 1 - ((t - 0.6) / 0.4) * 0.6);
      return Math.abs(y - (64 - height - lift)) < Math.max(half, 0.55);
    };
    // Of the shapes above only `bushy` passes, and it ignores `tone`. On thinner brows a rim would
    // cover nearly everything.
    const isThick = thickness > 3.4;
    card.shape(brow, ramp, { line: isThick ? 1 : null, tone: isThick ? 3 : tone, tag: "brow" });
  }
}
