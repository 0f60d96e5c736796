import { expect, it } from "vitest";
import { barsBeside } from "./picture-frame";

it.each([
  ["of the same shape", 1280, 720, [0, 0]],
  ["that is taller", 1440, 900, [45, 0]],
  ["that is wider", 2000, 500, [0, 555]],
  ["held upright", 500, 900, [309, 0]],
  ["that isn't visible", 0, 0, [0, 0]],
])("letterboxes the game in a window %s", (_case, width, height, bars) => {
  expect(barsBeside({ width: 640, height: 360 }, { width, height })).toEqual(bars);
});
