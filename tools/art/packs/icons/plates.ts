/*
 * Draws the plates behind skill and status icons, with one function per genre in two tables. Most
 * plates come from two helpers that find out, for each pixel, how many steps it lies inside the
 * rim and look up its level in a list of rings. Pixels deeper than the list form the dark middle.
 * Light falls from the upper left, so bright rings lose two levels on the lower right half.
 */
import type { Paint } from "../../drawing/paints";
import { newIcon } from "../../icons/brushes";
import { corners } from "../../terrain/corners";
import type { Surface } from "../../terrain/surface";
import type { Genre } from "../genre";

/**
 * Backgrounds for icons of skills and status effects. Skills are angular and status effects round, in every genre.
 */
type Plate = (rim: Paint) => Surface;

const inner = (i: number, j: number, size: number) => (i + j < size ? 1 : 0);

/**
 * A framed square. `corner` is the size of its cut corners, `rings` the level of each ring from outside to inside.
 */
function square(rim: Paint, corner: number, rings: readonly number[]): Surface {
  return newIcon().rect(1, 1, 30, 30, rim, (i, j) => {
    // The distance to the nearest corner, counted along both sides. With a corner of 3, pixel (1,
    // 1) has 2 and is cut off, while (0, 3) has 3 and belongs to the outer ring.
    const cut = Math.min(i, 29 - i) + Math.min(j, 29 - j);
    if (cut < corner) return null;
    // Including the cut corner lets the rings run parallel to it. With the rings 0, 5, 4, 1, pixel
    // (1, 3) is in ring 1 and has level 5; its opposite (28, 26) is in the same ring but drops to
    // 3.
    const ring = Math.min(i, j, 29 - i, 29 - j, cut - corner);
    const level = rings[ring];
    if (level === undefined) return inner(i, j, 26);
    return level > 2 && i + j > 29 ? level - 2 : level;
  });
}

/**
 * Like the square, but `shape` gives the distance from the center, with 1 at the rim. Another
 * shape bends all rings at once.
 */
function round(
  rim: Paint,
  rings: readonly number[],
  shape: (a: number, b: number) => number = Math.hypot,
): Surface {
  return newIcon()
    .ball(16, 16, 15.5, 15.5, rim, () => null)
    .rect(0, 0, 32, 32, rim, (i, j) => {
      // Half a pixel is added to measure from the middle of the pixel, which keeps both halves
      // symmetric.
      const a = (i + 0.5 - 16) / 15.5;
      const b = (j + 0.5 - 16) / 15.5;
      const ring = Math.floor((1 - shape(a, b)) * 15.5);
      if (ring < 0) return null;
      const level = rings[ring];
      if (level === undefined) return a + b < -0.3 ? 1 : 0;
      return level > 2 && a + b > 0 ? level - 2 : level;
    });
}

/**
 * Puts a stud of 3 × 3 pixels at each place, given by its upper left pixel.
 */
const studded = (icon: Surface, places: string, paint: Paint): Surface => {
  for (const [x, y] of corners(places))
    icon.stamp(x, y, ["656", "543", "531"], paint).rect(x + 2, y + 2, 1, 1, paint, 1);
  return icon;
};

/**
 * The sum cuts the corners: (0.7, 0.7) gives 1.008 and lies just outside, although both values are
 * below 1.
 */
const octagon = (a: number, b: number) =>
  Math.max(Math.abs(a), Math.abs(b), (Math.abs(a) + Math.abs(b)) * 0.72);
/**
 * Flat at the top and bottom, with its points to the left and right.
 */
const hexagon = (a: number, b: number) => Math.max(Math.abs(b) * 1.02, Math.abs(a) * 0.9 + Math.abs(b) * 0.5);

export const SKILL_PLATES: Readonly<Record<Genre, Plate>> = {
  fantasy: (rim) => studded(square(rim, 3, [0, 5, 4, 1]), "1,1 28,1 1,28 28,28", "gold"),
  modern: (rim) => square(rim, 5, [0, 4, 4, 6]),
  "post-apocalyptic": (rim) => {
    const icon = square(rim, 2, [0, 3, 4, 2]);
    // Breaks pixels out of two opposite corners. This has to follow the square, which would fill
    // them again.
    for (const [x, y] of corners("29,1 28,2 30,2 30,1 29,2 30,3 1,30 1,29 2,30 3,30")) icon.clear(x, y);
    icon.line(8, 1, 11, 4, rim, 0).line(27, 20, 30, 17, rim, 0);
    return studded(icon, "3,3 25,26", "rust").rect(14, 2, 7, 1, "rust", 4).rect(2, 16, 1, 8, "rust", 4);
  },
  "sci-fi": (rim) => {
    // The outline is added before the inner area, so it follows the panel alone.
    const icon = newIcon()
      .poly(corners("8,1 31,1 31,24 24,31 1,31 1,8"), "panel", (x, y) => (x + y < 32 ? 4 : 2))
      .outline();
    icon.poly(corners("9,4 28,4 28,23 23,28 4,28 4,9"), rim, (x, y) => inner(x, y, 30));
    icon
      .line(9, 3, 20, 3, rim, 6)
      .line(3, 9, 3, 18, rim, 6)
      .line(28, 14, 28, 23, rim, 4)
      .line(12, 28, 22, 28, rim, 4);
    return icon;
  },
};

/**
 * The post-apocalyptic rim has 14 notches: the sine makes the distance there up to 8.5% larger,
 * which moves the edge inward.
 */
export const STATUS_PLATES: Readonly<Record<Genre, Plate>> = {
  fantasy: (rim) => studded(round(rim, [0, 5, 4, 1]), "15,0 15,28 1,14 28,14", "gold"),
  modern: (rim) => round(rim, [0, 4, 4, 6], octagon),
  "post-apocalyptic": (rim) =>
    round(
      rim,
      [3, 4, 1, 3],
      (a, b) => Math.hypot(a, b) * (1 + Math.max(0, Math.sin(Math.atan2(b, a) * 14)) * 0.085),
    ),
  "sci-fi": (rim) => round(rim, [0, 6, 3, 1], hexagon),
};
