/*
 * Draws a training dummy and three racks. The racks share one builder that paints the back rail,
 * lets a callback place the contents, and then paints the front rail over them, so things seem to
 * stand between the two. Contents therefore go on the given surface and need no outline of their
 * own, as the builder outlines the whole.
 */
import type { Paint } from "../../drawing/paints";
import { corners } from "../corners";
import { Surface } from "../surface";

export function trainingDummy(): Surface {
  const result = new Surface(32, 64);
  result.rect(14, 34, 5, 24, "wood", (i) => [5, 4, 3, 2, 1][i]);
  result.rect(2, 26, 28, 5, "wood", (_, j) => [5, 4, 3, 2, 1][j]);
  // Covers the middle of post and crossbar, leaving the arms visible on both sides.
  result.rect(8, 22, 17, 22, "straw", (i, j) => (i < 3 ? 5 : i > 13 ? 2 : j % 6 === 5 ? 2 : 4));
  result.rect(8, 30, 17, 2, "rust", 3).rect(8, 39, 17, 2, "rust", 2);
  result.ball(16.5, 14, 8, 8, "straw", (a, b) => (a + b < -0.5 ? 5 : a > 0.45 ? 2 : 4));
  result.rect(9, 19, 15, 3, "red", (i) => (i < 5 ? 4 : 3));
  result.outline();
  // The face is stamped after the outline, so its thin strokes stay as drawn.
  result.stamp(12, 12, ["1.1..1.1", ".1....1.", "1.1..1.1"], "wood");
  return result.contact(19, 58, 10, 4);
}

function weapon(target: Surface, x: number, top: number, ramp: Paint, length: number): void {
  // Null in the outer columns of the first two rows leaves those pixels unpainted, which narrows
  // the blade to a tip. Guard and grip add 10 rows below the blade.
  target.rect(x, top, 4, length, ramp, (i, j) => (j < 2 && (i === 0 || i === 3) ? null : [6, 5, 3, 2][i]));
  target.rect(x - 3, top + length, 10, 3, "gold", (_, j) => [5, 3, 1][j]);
  target.rect(x, top + length + 3, 4, 7, "wood", (i) => [4, 4, 3, 2][i]);
}

/** A wooden rack for weapons or tools. */
function rack(fill: (target: Surface) => void): Surface {
  const result = new Surface(64, 64);
  for (const x of [3, 55]) result.rect(x, 12, 6, 46, "oak", (i) => [6, 5, 4, 4, 3, 1][i]);
  result.rect(3, 18, 58, 5, "oak", (_, j) => [6, 5, 4, 3, 1][j]);
  fill(result);
  // Must follow fill(): this rail covers whatever passes through rows 44 to 48.
  result.rect(3, 44, 58, 5, "oak", (_, j) => [6, 5, 4, 3, 1][j]);
  return result.outline().contact(35, 57, 30, 4);
}

export const weaponRack = () =>
  rack((target) => {
    // top + length is 34 for both weapons, so the grips end at row 43, directly above the front
    // rail. Keep that sum when changing a length.
    weapon(target, 14, 8, "steel", 26);
    weapon(target, 46, 12, "steel", 22);
    target
      .line(30, 6, 30, 54, "wood", 4, 3)
      .poly(corners("28,10 31.5,0 35,10"), "steel", (x) => (x < 31 ? 6 : 3));
    // Painted after the spear, since the shield overlaps its shaft.
    target.ball(38, 36, 8, 9, "blue", (a, b) => (Math.hypot(a, b) > 0.75 ? 3 : a + b < 0 ? 5 : 4));
    target.ball(38, 36, 3, 3, "gold", 4);
  });

/** A training dummy between weapons. */
export const practiceRack = () =>
  rack((target) => {
    weapon(target, 12, 10, "steel", 24);
    // The dummy comes last and so stands in front of the weapons.
    target
      .line(49, 8, 49, 54, "wood", 4, 3)
      .poly(corners("46,12 49.5,2 53,12"), "steel", (x) => (x < 49 ? 6 : 3))
      .blit(trainingDummy(), 16, 0);
  });

export const toolRack = () =>
  rack((target) => {
    // Three handles first, then a head over the upper end of each.
    for (const x of [14, 30, 46]) target.rect(x, 10, 3, 44, "wood", (i) => [5, 4, 2][i]);
    target.rect(9, 8, 13, 8, "steel", (i, j) => (j < 2 ? 5 : i > 9 ? 2 : 3));
    target.poly(corners("26,22 28,6 35,6 37,22"), "steel", (x, y) => (x < 30 ? 5 : y < 9 ? 4 : 3));
    for (const x of [42, 46, 50]) target.rect(x, 4, 2, 12, "steel", (i) => (i ? 2 : 5));
    target.rect(42, 15, 10, 3, "steel", (_, j) => [4, 3, 1][j]);
  });
