/*
 * Draws parked vehicles and the marking of a parking bay. A body starts as one large polygon whose
 * shade depends on the position, then windows, seams and lights go on top. The order around the
 * outline matters: the side views add their wheels after it, so the wheels keep their own edge,
 * while the view from behind paints its tires first and lets the body cover them.
 */
import type { Paint } from "../../drawing/paints";
import { corners } from "../corners";
import { Surface } from "../surface";

/** Abandoned cars. */

/** A parked car seen from behind and above, two cells wide and two long. */
export function carInBay(paint: Paint): Surface {
  const result = new Surface(64, 64);
  for (const x of [7, 49]) result.rect(x, 47, 8, 14, "night", (i, j) => (i === 0 ? 3 : j > 11 ? 0 : 1));
  // Hood, roof and trunk, from top to bottom. The rear faces the player.
  result.poly(corners("14,2 50,2 55,9 57,42 7,42 9,9"), paint, (x, y) =>
    x < 10 ? 5 : x > 53 ? 2 : y < 4 ? 5 : y > 36 ? 4 : 3,
  );
  // A diagonal band of 5 in every 19 pixels is lighter, like a reflection.
  result.poly(corners("14,11 50,11 47,18 17,18"), "panel", (x, y) => ((x + y) % 19 < 5 ? 5 : 2));
  result.poly(corners("17,18 47,18 48,29 16,29"), paint, (x, y) =>
    y === 18 ? 6 : x < 20 ? 6 : x > 44 ? 3 : 5,
  );
  result.poly(corners("16,29 48,29 52,37 12,37"), "panel", (x, y) => ((x + y) % 21 < 6 ? 4 : 1));
  for (const x of [9, 52]) result.rect(x, 13, 3, 19, "panel", (_, j) => (j === 9 ? 4 : 1));
  result.rect(6, 41, 52, 12, paint, (i, j) => (j === 0 ? 6 : j > 9 ? 1 : i > 46 ? 2 : 3));
  result.rect(5, 53, 54, 5, "steel", (_, j) => [5, 4, 3, 1, 0][j]);
  for (const x of [8, 48]) result.rect(x, 44, 8, 6, "ruby", (i, j) => (i === 0 || j === 0 ? 5 : 3));
  // Two dark columns alternate with two gold ones, which suggests characters on the plate.
  result.rect(23, 45, 18, 6, "gold", (i, j) => (j === 0 || j === 5 ? 3 : i % 4 === 1 || i % 4 === 2 ? 1 : 5));
  return result.outline().floorShadow(8, 57, 52, 6, 2);
}

/** A car from the side, three cells long and two high, with a flat rear tire. */
export function carFromSide(paint: Paint): Surface {
  const result = new Surface(96, 64);
  result.poly(corners("4,31 16,27 28,11 62,11 75,27 90,31 93,46 91,52 4,52 2,42"), paint, (x, y) =>
    y < 14 ? 6 : y < 32 ? 4 : y < 34 ? 6 : y > 47 ? 1 : x > 84 ? 2 : 3,
  );
  result.poly(corners("30,15 44,15 44,28 21,28"), "panel", (x, y) => ((x + y) % 17 < 5 ? 5 : 2));
  result.poly(corners("48,15 60,15 70,28 48,28"), "panel", (x, y) => ((x + y) % 17 < 5 ? 5 : 2));
  for (const x of [45, 72]) result.rect(x, 30, 1, 18, paint, 1);
  for (const x of [37, 63]) result.rect(x, 35, 6, 2, "steel", (_, j) => 6 - j * 3);
  result
    .rect(2, 34, 6, 5, "ruby", 4)
    .rect(88, 34, 5, 5, "gold", 6)
    .rect(2, 47, 92, 4, "steel", (_, j) => [4, 3, 2, 0][j]);
  result.outline();
  // The wheel with the lower center has the smaller vertical radius, 51 + 8 against 50 + 9, so
  // both reach the ground at row 59 and the first looks flat.
  for (const [x, y] of corners("21,51 75,50"))
    result
      .ball(x, y, 9, y > 50 ? 8 : 9, "night", (a, b) => (a + b < -0.8 ? 3 : 1))
      .ball(x, y, 4.6, 4.6, "steel", (a, b) => (a + b < 0 ? 5 : 3))
      .ball(x, y, 1.6, 1.6, "steel", 1);
  return result.floorShadow(6, 55, 84, 6, 2);
}

/** A van with a ladder on its roof. */
export function van(paint: Paint): Surface {
  const result = new Surface(96, 64);
  // The test for the nose comes before the crease in rows 32 and 33, which therefore ends at x 84.
  result.poly(corners("4,10 66,10 82,27 91,32 93,50 3,50 3,12"), paint, (x, y) =>
    y < 13 ? 6 : y > 45 ? 2 : x > 84 ? 3 : y === 32 ? 2 : y === 33 ? 6 : 5,
  );
  result.poly(corners("59,15 66,15 77,28 59,28"), "panel", (x, y) => ((x + y) % 17 < 5 ? 5 : 2));
  for (const x of [30, 56]) result.rect(x, 14, 1, 34, paint, 1);
  // The skipped row and columns split the patch into two rows of three blocks, each 5 by 4 pixels.
  result
    .rect(9, 19, 17, 9, "ember", (i, j) => (j === 4 || i % 6 === 5 ? null : 4))
    .rect(59, 35, 6, 2, "steel", 4);
  result.rect(88, 36, 5, 5, "gold", 6).rect(2, 47, 92, 4, "steel", (_, j) => [4, 3, 2, 0][j]);
  result.rect(8, 5, 54, 2, "wood", 5).rect(8, 8, 54, 2, "wood", 3);
  // Seven rungs from x 11 to x 53 join the two rails.
  for (let x = 11; x < 60; x += 7) result.rect(x, 6, 2, 3, "wood", 4);
  result.outline();
  for (const x of [19, 76])
    result
      .ball(x, 50, 9, 9, "night", (a, b) => (a + b < -0.8 ? 3 : 1))
      .ball(x, 50, 4.4, 4.4, "steel", (a, b) => (a + b < 0 ? 5 : 3));
  return result.floorShadow(6, 55, 84, 6, 2);
}

/** The painted line between two parking bays, and the curb at their end. */
export function bayLine(): Surface {
  const result = new Surface(32, 96);
  result.rect(4, 76, 24, 10, "slab", (i, j) => (j < 4 ? 5 : i > 20 || j === 9 ? 1 : 3)).outline();
  // Painted after the outline, so the line stays flat on the ground. The null pixels are worn
  // gaps, about 3 in 23.
  return result.rect(14, 0, 4, 64, "bone", (i, j) => ((i * 5 + j * 7) % 23 < 3 ? null : j % 13 < 2 ? 3 : 4));
}
