/*
 * Paints small objects onto new Surfaces, using the given paint for the main material and fixed
 * paints for details. Layers go back to front, so a later call covers an earlier one and the order
 * of the calls is part of the picture. Parts that overlap, such as single mushrooms or the valve
 * wheel, get a Surface of their own and are outlined before the blit, which keeps a dark rim
 * between them.
 */
import type { Paint } from "../../drawing/paints";
import { corners } from "../corners";
import { Surface } from "../surface";
import { drum } from "./shapes";

/** Plants and rusty objects below the streets. */

/** Glowing mushrooms. The upper cells can also be placed without the lower ones. */
export function glowCaps(paint: Paint): Surface {
  // No mushroom crosses the middle, because beside walls only one half is used.
  const result = new Surface(64, 64);
  // The first five feet end by row 31 and the rest stay in the lower half: the tallest lower cap
  // is centered on row 57 - 16 = 41 and reaches up 12 * 0.66, to about row 33. That keeps the
  // upper cells complete on their own.
  for (const [x, foot, height, cap] of [
    [20, 27, 17, 10],
    [44, 28, 13, 8],
    [38, 31, 8, 5],
    [9, 30, 6, 5],
    [55, 31, 5, 4],
    [46, 57, 16, 12],
    [19, 58, 15, 11],
    [26, 61, 8, 5],
    [7, 60, 7, 5],
    [56, 60, 8, 6],
  ] as const) {
    const mushroom = new Surface(64, 64);
    const top = foot - height;
    mushroom.rect(x - 2, top, 5, height, "bone", (i, j) => [5, 5, 4, 3, 2][i]! - (j < 4 ? 2 : 0));
    mushroom.ball(x, top, cap, cap * 0.66, paint, (_a, b, _c, light) =>
      b > 0.5 ? 1 : light > 0.72 ? 6 : light > 0.3 ? 4 : 3,
    );
    // Small caps don't reach every spot, so the check drops those that would float beside them. A
    // cap of 4 has nothing at 5 pixels to the left.
    for (const [dx, dy] of corners("-5,-2 2,-4 5,0 -1,1"))
      if (mushroom.solid(x + dx, top + dy)) mushroom.stamp(x + dx, top + dy, ["66", "66"], "bone");
    result.blit(mushroom.outline(), 0, 0);
  }
  // Spores come after the outlines and so get no dark rim. They also keep clear of the middle
  // column.
  for (const [x, y] of corners("7,18 36,8 58,20 55,38 6,44"))
    result.stamp(x, y, [".5.", "565", ".5."], paint);
  return result.contact(34, 58, 28, 5);
}

export function rustedCage(paint: Paint): Surface {
  const result = new Surface(64, 64);
  result
    .rect(7, 14, 50, 14, paint, (i, j) => (i % 8 < 2 || j < 2 ? 4 : null))
    .rect(8, 26, 48, 30, "night", 1);
  result.rect(12, 50, 40, 6, "straw", (i, j) => ((i * 3 + j) % 5 < 2 ? 4 : 2));
  // The bars must follow the night and straw layers, or these would cover them. The rails then
  // cross over the bars.
  for (let x = 7; x < 56; x += 8) result.rect(x, 26, 3, 32, paint, (i) => [5, 4, 1][i]);
  for (const y of [24, 40, 54]) result.rect(5, y, 54, 4, paint, (_, j) => [6, 4, 3, 1][j]);
  result.rect(44, 36, 7, 9, "steel", (i, j) => (i === 0 || j === 0 ? 6 : 3));
  return result.outline().contact(34, 57, 28, 4);
}

export function stalagmite(paint: Paint): Surface {
  const result = new Surface(64, 64);
  for (const [x, foot, half, height] of [
    [23, 58, 15, 55],
    [46, 59, 11, 31],
    [8, 60, 7, 19],
  ] as const) {
    const tooth = new Surface(64, 64);
    for (let row = 0; row < height; row++) {
      // The minimum of 1 gives the tip two pixels and keeps `i / width` from dividing by zero on
      // row 0. Halfway down the tallest tooth, row 27 of 55 gives about 8.5 for a half width of
      // 15.
      const width = Math.max(1, half * (row / height) ** 0.8 + Math.sin(row * 0.7) * 0.8);
      for (let i = -width; i < width; i++) {
        const across = i / width;
        tooth.put(
          x + i,
          foot - height + row,
          paint,
          (across < -0.5 ? 5 : across < 0.1 ? 4 : across < 0.6 ? 3 : 2) - (row % 9 === 8 ? 1 : 0),
        );
      }
    }
    result.blit(tooth.outline(), 0, 0);
  }
  return result.rect(26, 60, 14, 1, "water", 5).contact(32, 59, 29, 4);
}

/** A dripping pipe, as thick as a person, with a valve wheel. */
export function sumpPipe(paint: Paint): Surface {
  const result = new Surface(64, 96);
  result
    .ball(32, 83, 26, 9, "water", (a, b) => (Math.hypot(a, b) > 0.86 ? 4 : b < -0.3 ? 1 : 2))
    .rect(18, 86, 12, 1, "water", 5);
  drum(result, 32, 6, 13, 60, 4, paint);
  for (const y of [6, 34, 60]) {
    drum(result, 32, y, 17, 6, 4, paint, 0, 4);
    for (const x of [18, 26, 36, 44]) result.put(x, y + 5, "steel", 6);
  }
  result.ball(32, 69, 12, 7, "night", (_, b) => (b < -0.3 ? 0 : 1));
  result
    .rect(30, 72, 4, 9, "water", (i) => [5, 6, 4, 3][i])
    .stamp(22, 80, ["..5555555..", "55.66666.55"], "water");
  result.stamp(14, 28, [".5.", "564", ".4."], "leaf");
  result.outline();
  // The pipe is already outlined here, so the wheel's own outline separates it from the pipe. Null
  // inside the ring leaves the pipe visible between the spokes.
  const wheel = new Surface(64, 96);
  wheel.ball(32, 46, 9, 9, "ruby", (a, b) => (Math.hypot(a, b) < 0.68 ? null : a + b < 0 ? 5 : 3));
  wheel
    .line(25, 46, 39, 46, "ruby", 4, 2)
    .line(32, 39, 32, 53, "ruby", 3, 2)
    .ball(32.5, 46.5, 2.5, 2.5, "steel", 5);
  return result.blit(wheel.outline(), 0, 0);
}

export function hungLantern(paint: Paint): Surface {
  const result = new Surface(32, 64);
  result
    .rect(7, 4, 4, 55, "rust", (i) => [5, 4, 2, 1][i])
    .rect(7, 4, 16, 3, "rust", (_, j) => [5, 3, 1][j])
    .rect(4, 57, 10, 4, "rust", (_, j) => 4 - j);
  // Hook, cap, glass and base meet without gaps: rows 7, 12, 15 and 28 each start where the piece
  // above ends, so move them together.
  result
    .rect(20, 7, 2, 5, "steel", 4)
    .rect(15, 12, 12, 3, "steel", (_, j) => 5 - j)
    .rect(15, 28, 12, 3, "steel", (_, j) => 4 - j);
  result.rect(16, 15, 10, 13, paint, (i, j) => (i === 0 || i === 9 ? 2 : i > 2 && i < 7 && j > 3 ? 6 : 5));
  return result.outline().contact(11, 60, 9, 3);
}
