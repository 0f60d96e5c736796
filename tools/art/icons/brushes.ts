import type { Paint } from "../drawing/paints";
import { Surface } from "../terrain/surface";

/** Shared strokes of the 32-pixel icons: 2 px free margin, lit from the upper left. */
export const newIcon = () => new Surface(32, 32);

type Pixel = readonly [Paint, number];

/**
 * For things that lie diagonally: `along` runs from the lower left to the upper right (0 to 62), `across` is
 * negative on the lit side.
 */
export type Stroke = (along: number, across: number) => Pixel | null | undefined;

export function diagonal(icon: Surface, paint: Stroke): Surface {
  for (let y = 0; y < 32; y++) {
    for (let x = 0; x < 32; x++) {
      const pixel = paint(x + 31 - y, x + y - 31);
      if (pixel) icon.put(x, y, ...pixel);
    }
  }
  return icon;
}

/** Light on a ball, in hard steps. */
export const orb = (_a: number, _b: number, _c: number, lit: number) =>
  lit > 0.86 ? 5 : lit > 0.45 ? 4 : lit > -0.05 ? 3 : 2;

export const glint = (icon: Surface, x: number, y: number) =>
  icon.stamp(x - 1, y - 1, [".6.", "666", ".6."], "steel");
