/*
 * Checks isWalledOff() on a tiny map with one wall cell, for lines along a row and past a corner.
 */
import { expect, it } from "vitest";
import { isWalledOff } from "./walls";

/** Four cells in a row, the second a wall. */
const map = {
  width: 4,
  height: 1,
  tileWidth: 32,
  tileHeight: 32,
  collision: [false, true, false, false],
};

it.each([
  ["stands in the wall", 48, 80, true],
  ["stands in the wall, right next to the other character", 34, 30, false],
  ["stands behind the wall", 16, 80, true],
  ["stands off the map", -8, 16, true],
  ["has left the wall", 72, 120, false],
])("checks for a wall when a character %s", (_name, from, to, expected) => {
  expect(isWalledOff(map, { x: from, y: 16 }, { x: to, y: 16 })).toBe(expected);
});

it("detects a wall even if the line only crosses its corner", () => {
  const corner = { ...map, width: 2, height: 2 };
  // Both lines pass close to the wall's lower left corner. The first reaches the wall's column
  // just before the lower row and so enters the wall; the second, one pixel lower, changes rows
  // first.
  expect(isWalledOff(corner, { x: 8, y: 8.5 }, { x: 56, y: 56.5 })).toBe(true);
  expect(isWalledOff(corner, { x: 8, y: 9.5 }, { x: 56, y: 57.5 })).toBe(false);
});
