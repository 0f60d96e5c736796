/*
 * Draws a metal drum, a pressure bottle and a cargo crate. Each starts from `drum` or `box`, adds
 * bands, marks or rust on top, and ends with the outline and then the contact with the ground. The
 * order matters because later shapes cover earlier ones.
 */
import type { Paint } from "../../drawing/paints";
import { Surface } from "../surface";
import { box, drum } from "./shapes";

/** Drums, tanks and crates of metal and wood. */

interface DrumOptions {
  readonly label?: Paint;
  readonly isRusty?: boolean;
  readonly radius?: number;
}

/** A drum with two ribs; its lid has a plug. */
export function metalDrum(paint: Paint, { label, isRusty = false, radius = 11 }: DrumOptions = {}): Surface {
  const result = new Surface(32, 64);
  drum(result, 16, 27, radius, 27, 4, paint);
  for (const y of [35, 45]) {
    // The ribs bend with the round front: for a radius of 11, the rib at 35 lies in row 36 at the
    // left edge and in row 39 in the middle.
    for (let x = 16 - radius; x < 16 + radius; x++) {
      const across = (x + 0.5 - 16) / radius;
      const rib = y + Math.round(3.6 * Math.sqrt(Math.max(0, 1 - across * across)));
      if (!result.solid(x, rib)) continue;
      // Changes the level that is already there instead of painting a new one, so the drum's
      // shading continues through the ribs.
      result.add(x, rib, 1);
      result.add(x, rib + 1, -2);
    }
  }
  if (label)
    result
      .rect(9, 41, 9, 7, label, (i, j) => (i === 0 || j === 0 ? 5 : i > 6 ? 2 : 4))
      .rect(12, 43, 3, 3, "night", 1);
  if (isRusty) {
    for (const [x, y, height] of [
      [8, 33, 8],
      [14, 46, 9],
      [22, 38, 12],
      [19, 31, 5],
    ] as const) {
      // In the last two rows only the middle column remains, which lets the rust run out in a thin
      // drip.
      result.rect(x, y, 3, height, "rust", (i, j) => (j > height - 3 && i !== 1 ? null : 3 - i));
    }
  }
  result.ball(16, 27, radius, 4, paint, (a, b) => (Math.hypot(a, b) > 0.8 ? 5 : a + b < 0 ? 4 : 3));
  result.ball(19, 26.5, 2, 1.2, paint, 1);
  return result.outline().contact(18, 57, radius + 2, 4);
}

/** A slim pressure bottle with a valve and a band of light. */
export function canister(paint: Paint, light: Paint): Surface {
  const result = new Surface(32, 64);
  drum(result, 16, 21, 9, 33, 3, paint);
  // Only the upper part of the ball is painted, as a shoulder. Below it, null leaves the body as
  // it is.
  result.ball(16, 21, 9, 7, paint, (a, b, _c, lit) => (b > 0.2 ? null : lit > 0.75 ? 5 : a > 0.5 ? 2 : 4));
  result
    .rect(13, 9, 6, 6, "steel", (i) => [6, 5, 4, 3, 2, 1][i])
    .rect(10, 8, 12, 3, "steel", (_, j) => 5 - j * 2);
  result
    .rect(7, 33, 18, 5, light, (i, j) => (j === 0 || j === 4 ? 2 : i > 13 ? 3 : 5))
    .rect(7, 51, 18, 3, "steel", (i) => (i > 12 ? 1 : 3));
  return result.outline().contact(18, 56, 12, 4);
}

/** A large crate with a frame of metal and a mark on its front. */
export function cargoCrate(paint: Paint, frame: Paint, mark: Paint): Surface {
  const result = new Surface(64, 64);
  box(result, 6, 14, 50, 15, 30, paint, { across: 8 });
  // The posts are 45 rows high, the 15 of the lid plus the 30 of the front. The rail at 28 covers
  // the edge at row 29 where the two meet.
  for (const x of [6, 51]) result.rect(x, 14, 5, 45, frame, (i) => [5, 4, 4, 2, 1][i]);
  for (const y of [14, 28, 54]) result.rect(6, y, 50, 5, frame, (_, j) => [6, 4, 3, 2, 1][j]);
  // The rivets sit where posts and rails cross, so they have to follow both.
  for (const x of [7, 53]) for (const y of [16, 30, 56]) result.put(x, y, frame, 6);
  result.rect(23, 36, 16, 13, mark, (i, j) => (i === 0 || j === 0 ? 5 : i === 15 || j === 12 ? 2 : 4));
  result.poly(
    [
      [31, 38],
      [36, 46],
      [26, 46],
    ],
    "night",
    2,
  );
  return result.outline().contact(34, 57, 28, 5);
}
