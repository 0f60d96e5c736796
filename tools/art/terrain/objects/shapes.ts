import type { Paint } from "../../drawing/paints";
import type { Surface } from "../surface";

/** Basic shapes of most objects: a light top, a middle front and a dark right side. */

interface BoxOptions {
  /** Width of vertical planks at the front, or 0 for none. */
  readonly boards?: number;
  /** Height of horizontal planks at the front, or 0 for none. */
  readonly across?: number;
  /** The level of the front. */
  readonly base?: number;
}

/** A box with a top face `top` pixels deep and a front face `front` pixels high. */
export function box(
  thing: Surface,
  left: number,
  y: number,
  width: number,
  top: number,
  front: number,
  ramp: Paint,
  { boards = 0, across = 0, base = 3 }: BoxOptions = {},
): void {
  const isSeam = (place: number, plank: number) => plank > 0 && place % plank === plank - 1;
  thing.rect(
    left,
    y,
    width,
    top,
    ramp,
    (i, j) => (j === 0 || i === 0 ? base + 2 : base + 1) - (isSeam(i, boards) ? 1 : 0),
  );
  thing.rect(left, y + top, width, front, ramp, (i, j) => {
    if (j === front - 1 || isSeam(j, across) || (j > 0 && isSeam(i, boards))) return base - 2;
    if (j === 0) return base + 2;
    if (i === 0) return base + 1;
    return i >= width - 2 ? base - 1 : base;
  });
}

/** The side of a vertical cylinder, with light bands of different widths. `depth` is half the height of its rim. */
export function drum(
  thing: Surface,
  middle: number,
  top: number,
  radius: number,
  height: number,
  depth: number,
  ramp: Paint,
  bulge = 0,
  base = 3,
): void {
  for (let row = 0; row < height + depth; row++) {
    const halfWidth = radius + Math.sin(Math.min(1, row / height) * Math.PI) * bulge;
    for (let x = Math.ceil(middle - halfWidth); x < middle + halfWidth; x++) {
      const across = (x + 0.5 - middle) / halfWidth;
      if (row > height + depth * Math.sqrt(Math.max(0, 1 - across * across)) - 0.5) continue;
      const light = across < -0.78 ? 0 : across < -0.3 ? 1 : across < 0.25 ? 0 : across < 0.7 ? -1 : -2;
      thing.put(x, top + row, ramp, base + light);
    }
  }
}
