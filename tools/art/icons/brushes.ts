import type { Paint } from "../drawing/paints";
import { Surface } from "../terrain/surface";

/** Creates an empty icon of 32 × 32 pixels. In all icons, light comes from the upper left. */
export const newIcon = () => new Surface(32, 32);

type Pixel = readonly [Paint, number];

/**
 * Draws diagonal objects. `along` runs from the lower left to the upper right (0 to 62), and `across` is negative on
 * the lit side.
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

type Profile = (share: number) => number;

/**
 * A single-edged blade for `diagonal`. `back` and `edge` return its width on the lit and on the dark side, from the
 * hilt (0) to the tip (1).
 */
export const bladeStroke =
  (metal: Paint, from: number, to: number, back: Profile, edge: Profile): Stroke =>
  (along, across) => {
    if (along < from || along > to) return null;
    const share = (along - from) / (to - from);
    const upper = back(share);
    const depth = (across + upper) / (upper + edge(share));
    if (depth < 0 || depth > 1) return null;
    return [metal, depth < 0.24 ? 6 : depth < 0.5 ? 5 : depth < 0.64 ? 3 : 4];
  };

/** A diagonal bar, for shafts, grips and barrels. */
export const barStroke =
  (
    paint: Paint,
    from: number,
    to: number,
    half: number,
    change: (along: number) => number = () => 0,
  ): Stroke =>
  (along, across) => {
    if (along < from || along > to || Math.abs(across) > half) return null;
    const place = across / (half + 0.5);
    return [paint, (place < -0.35 ? 5 : place < 0.3 ? 4 : 2) + change(along)];
  };

/** Bands around a grip, as regular darker rows. */
export const wound = (along: number) => (along % 4 < 2 ? -2 : 0);
