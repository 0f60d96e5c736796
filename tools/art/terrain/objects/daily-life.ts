/*
 * Draws a washing line, goods on a blanket and markings on the ground. Most scenes place things
 * one by one through `drawOnFloor` or directly on the surface, with later ones on top. The washing
 * line and the two floor paintings keep their upper 32 rows for their own drawing and copy the
 * lower 32 from another object.
 */
import type { Paint } from "../../drawing/paints";
import { corners } from "../corners";
import { Surface } from "../surface";
import { drawOnFloor } from "./floor-objects";
import { box } from "./shapes";
import { brokenConcrete } from "./wreckage";

/**
 * Everyday objects. Their upper cells can be used separately: they are flat on the ground, or hang above the
 * characters.
 */

/** A washing line between two poles, above the object that it is tied to. */
export function washingLine(below: Surface, cloths: readonly [Paint, Paint, Paint, Paint]): Surface {
  // Only the lowest 32 rows of `below` are used, so it must be at least that high. It is centred:
  // a width of 64 starts at 16.
  const result = new Surface(96, 64).blit(below.crop(0, below.h - 32, below.w, 32), (96 - below.w) >> 1, 32);
  for (const x of [0, 93]) result.rect(x, 1, 3, 31, "wood", (i) => 5 - i * 2);
  // The rope hangs in a parabola, from row 4 at the poles to row 8 in the middle.
  const sag = (x: number) => Math.round(4 + 4 * (1 - ((x - 47.5) / 48) ** 2));
  for (let x = 2; x < 94; x++) result.put(x, sag(x), "bone", x % 3 ? 3 : 5);
  for (const [at, paint] of cloths.entries()) {
    // Place and size depend on the position in `cloths`. Its type fixes the length at four, so the
    // lookup finds an entry.
    const [x, width, height] = [
      [9, 15, 17],
      [30, 12, 12],
      [49, 19, 15],
      [75, 12, 19],
    ][at]! as [number, number, number];
    drawOnFloor(result, (thing) => {
      // The whole cloth hangs from the rope's height at its left corner, so its upper edge stays
      // level. The gaps in the last row make a frayed hem.
      thing.rect(x, sag(x) + 1, width, height, paint, (i, j) =>
        j === height - 1 && i % 5 === 0 ? null : j < 2 ? 6 : i % 6 === 5 ? 2 : i > width - 3 ? 3 : 4,
      );
    });
  }
  return result;
}

/** Goods for barter on a blanket, with a low cot behind. */
export function wares(frame: Paint, blanket: Paint): Surface {
  const result = new Surface(64, 96);
  drawOnFloor(result, (thing) => {
    box(thing, 5, 67, 54, 13, 9, frame);
    thing
      .rect(9, 69, 12, 9, "bone", (_, j) => (j < 2 ? 6 : 4))
      .rect(23, 68, 33, 11, "moss", (i) => (i % 11 ? 4 : 2));
  });
  // The blanket must come before the goods that lie on it.
  drawOnFloor(result, (thing) => {
    thing.poly(corners("4,8 58,5 61,55 7,59"), blanket, (x, y) => {
      // Stripes are 6 rows high, repeat every 24 rows and drop by one row for every 20 pixels to
      // the right.
      const isStripe = Math.floor((y - x * 0.05) / 6) % 4 === 0;
      return isStripe ? 5 : (x + y) % 13 === 0 ? 2 : 3;
    });
  });
  for (const [x, y, ramp] of [
    [12, 14, "steel"],
    [21, 14, "rust"],
    [30, 13, "steel"],
  ] as const)
    drawOnFloor(result, (thing) => {
      thing.rect(x, y, 6, 9, ramp, (i, j) => (j < 2 ? 6 : 5 - (i >> 1)));
    });
  drawOnFloor(result, (thing) => {
    thing.rect(42, 12, 13, 10, "moss", (i, j) => (i === 0 || j === 0 ? 5 : 3)).ball(47, 17, 3, 3, "night", 2);
  });
  for (const [x, y] of corners("15,36 23,34 19,41 27,40"))
    drawOnFloor(result, (thing) =>
      thing.ball(x, y, 4, 3.5, "ember", (a, b) => (a + b < -0.3 ? 5 : a + b < 0.6 ? 4 : 2)),
    );
  drawOnFloor(result, (thing) => thing.rect(38, 30, 16, 11, "navy", (i, j) => (j === 5 ? 2 : i < 2 ? 5 : 4)));
  drawOnFloor(result, (thing) => thing.line(37, 50, 54, 47, "steel", 5, 2).rect(34, 49, 6, 3, "wood", 4));
  return result;
}

/** Hopscotch squares and other chalk drawings on the floor. */
export function chalkGame(): Surface {
  const result = new Surface(64, 64).blit(brokenConcrete("slab").crop(0, 32, 64, 32), 0, 32);
  // Only the border of a square is drawn, and the second condition breaks the chalk line at three
  // points: (0, 0), (10, 5) and (9, 10).
  for (const [x, y] of corners("4,10 15,10 26,4 26,15 37,10"))
    result.rect(x, y, 11, 11, "bone", (i, j) =>
      (i % 10 === 0 || j % 10 === 0) && (i * 3 + j * 5) % 11 > 0 ? 4 : null,
    );
  // The colour below is chosen by x: 53 marks the pink figure, so moving it means changing that
  // test as well.
  for (const [x, y, mark] of [
    [8, 13, ["4", "4", "4", "4"]],
    [18, 13, ["44.", "..4", ".4.", "444"]],
    [
      53,
      6,
      [".444.", "4.4.4", "4...4", "44.44", ".444.", "..4..", "44444", "..4..", "..4..", ".4.4.", "4...4"],
    ],
  ] as const)
    result.stamp(x, y, mark, x === 53 ? "pink" : "bone");
  return result;
}

/** The faded paint of a pedestrian crossing. */
export function roadPaint(): Surface {
  const result = new Surface(64, 64).blit(brokenConcrete("slab").crop(0, 32, 64, 32), 0, 32);
  for (let x = 3; x < 64; x += 16)
    result.rect(x, 1, 9, 30, "ground #8d8b82", (i, j) => {
      // Three waves of different lengths add up to irregular patches. Above 0.9 the paint is gone,
      // and from 0.6 a darker level surrounds the hole. The stripe's own x in the second wave
      // makes the stripes wear differently.
      const wear = Math.sin((x + i) * 0.9) + Math.sin(j * 0.7 + x) + Math.sin((x + i + j) * 0.45);
      return wear > 0.9 ? null : wear > 0.6 ? 2 : 3;
    });
  return result;
}
