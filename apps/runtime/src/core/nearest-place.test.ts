import { expect, it } from "vitest";
import { nearestOpenCell, withoutGaps } from "./nearest-place";

it.each([
  [["...", "...", "..."], { x: 1, y: 1 }],
  [["...", ".#.", "..."], { x: 1, y: 0 }],
  [["###", "##.", "#.#"], { x: 2, y: 1 }],
  [["###", "###", "###"], { x: 1, y: 1 }],
])("finds the open cell nearest to the center of %j: %j", (rows, expected) => {
  const collision = [...rows.join("")].map((cell) => cell === "#");
  expect(nearestOpenCell({ width: 3, height: 3, collision }, { x: 1, y: 1 })).toEqual(expected);
});

it.each([
  ["skips a gap between furniture", ["##.#", "####", "....", "...."], { x: 2, y: 2 }],
  ["skips the end of a path behind a gate", ["#..#", "####", "....", "...."], { x: 2, y: 2 }],
  ["uses a gap if nothing else is open", ["####", "####", "##.#", "####"], { x: 2, y: 2 }],
])("%s", (_, rows, expected) => {
  const collision = [...rows.join("")].map((cell) => cell === "#");
  expect(nearestOpenCell(withoutGaps({ width: 4, height: 4, collision }), { x: 2, y: 1 })).toEqual(expected);
});
