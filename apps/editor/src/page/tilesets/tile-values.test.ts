import { expect, it } from "vitest";
import { parseFrameTileIds } from "./tile-values";

it.each([
  ["4, x, -2", undefined],
  ["4, 5.6, 7", [4, 6, 7]],
  ["4,", undefined],
])("reads the animation frames typed as %j", (text, frames) =>
  expect(parseFrameTileIds(text)).toEqual(frames),
);
