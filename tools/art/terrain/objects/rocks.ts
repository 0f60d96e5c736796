import { type Corner, corners } from "../corners";
import { Surface } from "../surface";

/** The faces of a stone, relative to the center of its base: light at the top, shadow on the right. */
const FACES: readonly (readonly [level: number, face: readonly Corner[]])[] = [
  [3, corners("-13,-3 -11,-12 -4,-19 5,-18 12,-11 13,-2 8,1 -9,1")],
  [5, corners("-11,-12 -4,-19 5,-18 2,-11 -5,-8")],
  [2, corners("5,-18 12,-11 13,-2 8,1 4,1 2,-11")],
  [4, corners("-13,-3 -11,-12 -5,-8 -6,1 -9,1")],
];

export function rock(isBig = true): Surface {
  const result = new Surface(32, 32);
  const size = isBig ? 1 : 0.6;
  for (const [level, face] of FACES) {
    result.poly(
      face.map(([x, y]): Corner => [16 + x * size, 26 + y * size]),
      "stone",
      level,
    );
  }
  if (isBig) {
    result.line(15, 19, 14, 23, "stone", 2);
    result.stamp(6, 23, ["34.", ".33"], "turf");
  }
  return result.outline().contact(18, 26, 14 * size, 4 * size);
}

/** Flat stones in the grass that characters can walk over. */
export function flatStones(): Surface {
  const result = new Surface(32, 32);
  for (const [x, y, rx, ry] of [
    [10, 14, 7, 4],
    [21, 18, 6, 3.5],
    [12, 23, 4.5, 2.5],
  ] as const) {
    result.ball(x, y, rx, ry, "stone", (a, b) => (b > 0.55 ? 1 : a + b < -0.7 ? 5 : a + b > 0.5 ? 3 : 4));
    result.stamp(x - rx - 1, y + 1, ["4.", "24"], "turf");
  }
  return result;
}
