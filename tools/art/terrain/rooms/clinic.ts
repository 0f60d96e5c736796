/*
 * Draws furniture as layers of small shapes, where a later shape covers an earlier one. The chart
 * and the herbs hang on a wall and end in onWall, which outlines them, so they don't do it
 * themselves. The screen and the wash stand are outlined here and end with a shadow on the floor.
 * Shading functions return a ramp level: in rect they get the offset from the corner, in ball the
 * offset from the centre as a share of the radius.
 */
import { corners } from "../corners";
import { counter } from "../objects/counters";
import { drum } from "../objects/shapes";
import type { Surface } from "../surface";
import { canvas, onWall } from "./canvas";

/** Furniture of Aya's healing house. */

const cross = (thing: Surface, x: number, y: number) =>
  thing.rect(x + 3, y, 3, 9, "ruby", 3).rect(x, y + 3, 9, 3, "ruby", 3);

/** Bandages in rolls, bottles, and a bowl of hot water. */
export const aidCounter = () =>
  canvas(3).blit(
    counter({ top: "plaster", front: "plaster", doors: 3 }, (things) => {
      // The third roll sits higher and between the other two. It comes last, so that it lies on
      // top of the pile.
      for (const [x, y] of corners("8,19 17,19 12,13"))
        things
          .ball(x + 4, y + 3, 4.6, 4, "bone", (a, b) => (Math.hypot(a, b) < 0.35 ? 2 : a + b < 0 ? 6 : 4))
          .rect(x + 6, y + 4, 5, 2, "bone", 5);
      things.ball(42, 21, 11, 5.5, "steel", (a, b) => (a + b < -0.3 ? 6 : b > 0.5 ? 2 : 4));
      // The water is smaller than the bowl and two pixels higher, which leaves a steel rim around
      // it.
      things.ball(42, 19, 8, 3, "water", (a, b) => (a + b < 0 ? 5 : 4));
      for (const [x, ramp] of [
        [60, "ruby"],
        [69, "cyan"],
        [78, "leaf"],
      ] as const)
        things
          .rect(x, 14, 6, 11, ramp, (i) => [5, 6, 4, 3, 2, 1][i])
          .rect(x + 1, 9, 4, 5, ramp, (i) => 5 - i)
          .rect(x + 1, 7, 4, 2, "wood", 4);
    }),
    0,
    32,
  );

/** A poster that shows how to carry a stretcher. */
export function chart(): Surface {
  const result = canvas(1);
  result
    .rect(2, 36, 28, 3, "wood", (_, j) => [5, 3, 1][j])
    .rect(2, 76, 28, 3, "wood", (_, j) => [5, 3, 1][j]);
  result.rect(4, 39, 24, 37, "bone", (i, j) => (i > 21 ? 3 : j > 33 ? 4 : 5));
  cross(result, 11, 42);
  for (const x of [8, 21]) {
    result
      .ball(x + 1.5, 57, 2, 2, "blue", 2)
      .rect(x, 59, 3, 6, "blue", 2)
      .rect(x, 65, 1, 3, "blue", 2);
    result.rect(x + 2, 65, 1, 3, "blue", 2);
  }
  // The stretcher comes after the two bearers and runs from x 7 to 24, so it crosses both bodies,
  // which start at 8 and 21.
  result.rect(7, 62, 18, 1, "rust", 2).rect(8, 71, 15, 1, "bone", 2);
  return onWall(result);
}

export function foldingScreen(): Surface {
  const result = canvas(2);
  for (const [x, top, foot, shade] of [
    [3, 34, 88, 0],
    [22, 38, 92, -1],
    [41, 34, 88, 0],
  ] as const) {
    // Each panel gets its own canvas, so that its outline also separates it from the panel before
    // it. Panels are 20 wide but 19 apart and share one column, where the later one wins.
    const panel = canvas(2);
    panel.rect(x, top, 20, foot - top - 3, "wood", (i, j) => (i < 2 || j < 3 ? 5 : i > 17 ? 2 : 3));
    // The pattern moves one pixel to the left every six rows: darker columns are 0, 5 and 10 in
    // rows 2 to 5, then 4 and 9 in rows 6 to 11. The middle panel has shade -1 and is one level
    // darker throughout.
    panel.rect(x + 3, top + 4, 14, foot - top - 14, "leaf", (i, j) =>
      j < 2 ? 3 + shade : (i + Math.floor(j / 6)) % 5 === 0 ? 4 + shade : 5 + shade,
    );
    panel.rect(x, foot - 3, 2, 3, "wood", 3).rect(x + 18, foot - 3, 2, 3, "wood", 1);
    result.blit(panel.outline(), 0, 0);
  }
  return result.floorShadow(6, 88, 55, 6, 2);
}

export function dryingHerbs(): Surface {
  const result = canvas(2);
  result.rect(2, 38, 60, 3, "wood", (_, j) => [6, 4, 2][j]);
  for (const [index, x] of [10, 23, 37, 51].entries()) {
    const ramp = (["leaf", "violet", "woodland", "gold"] as const)[index]!;
    result.rect(x, 41, 2, 6, "straw", 4);
    for (const [dx, length] of [
      [-5, 15],
      [-2, 20],
      [2, 21],
      [5, 16],
    ] as const) {
      result.line(x, 46, x + dx, 46 + length, "leaf", dx < 0 ? 4 : 3, 2);
      // Tufts sit at 8 and 13 pixels down the stem. dx * (y / 15) follows its slant: for dx -5
      // that is about -2.7 and -4.3.
      for (const y of [8, 13]) result.rect(x + dx * (y / 15) - 1, 46 + y, 4, 3, ramp, dx < 0 ? 5 : 4);
    }
    // The ribbon comes last and hides the point where the stems meet.
    result.rect(x - 2, 46, 6, 2, "ruby", 4);
  }
  return onWall(result);
}

export function washStand(): Surface {
  const result = canvas(1);
  for (const x of [5, 22]) result.rect(x, 66, 5, 23, "wood", (i) => 6 - i);
  result.rect(3, 60, 26, 9, "wood", (i, j) => (j < 3 ? 6 - j : i > 21 ? 2 : 3)).rect(8, 76, 16, 4, "bone", 5);
  result.outline();
  // The bowl has its own canvas for a softer outline. The water is added after that outline and so
  // gets none.
  const bowl = canvas(1);
  drum(bowl, 16, 53, 10, 6, 3, "bone");
  bowl.ball(16, 53, 11, 4, "bone", (a, b) => (a + b < 0 ? 6 : 5)).outline({ lit: 2, dark: 1 });
  return result.blit(bowl.ball(16, 53, 8, 2.6, "water", 5), 0, 0).contact(18, 88, 13, 3);
}
