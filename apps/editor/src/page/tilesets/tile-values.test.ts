import { expect, it } from "vitest";
import { parseFrameTileIds, parseTags, wholeWithin } from "./tile-values";

it.each([
  ["4, x, -2", undefined],
  ["4, 5.6, 7", [4, 6, 7]],
  ["4,", undefined],
])("reads the animation frames typed as %j", (text, frames) =>
  expect(parseFrameTileIds(text)).toEqual(frames),
);

it("reads tags without blanks and numbers within their bounds", () => {
  expect(parseTags(" grass, , wet ")).toEqual(["grass", "wet"]);
  expect([wholeWithin("", 1, 9), wholeWithin("12.4", 1, 9), wholeWithin("2.6", 1, 9)]).toEqual([1, 9, 3]);
});
