import { expect, it } from "vitest";
import { formatSeconds, resolveLoopRegion, validateFadeMs, validateLoopRange } from "./loop-region";

it.each([
  [0, 0, 10, undefined, undefined],
  [2, 0, 10, { start: 2, end: 10 }, undefined],
  [2, 0, undefined, undefined, undefined],
  [5, 3, 10, { start: 5, end: 10 }, "Loop start must be earlier than loop end."],
  [0, 12, 10, { start: 0, end: 10 }, "Loop end is past the end of the track (10s)."],
  [0, 12, undefined, { start: 0, end: 12 }, undefined],
  [10, 0, 10, undefined, "Loop start must be before the end of the track (10s)."],
  [-1, 0, Number.NaN, undefined, "Loop start must be 0 or greater."],
])("loop from %d to %d in a file of %d s: %o, error %s", (start, end, duration, region, message) => {
  expect(resolveLoopRegion(start, end, duration)).toEqual(region);
  expect(validateLoopRange(start, end, duration)).toBe(message);
});

it("validates fades and formats seconds", () => {
  expect([60_000, 60_001, -1].map(validateFadeMs)).toEqual([
    undefined,
    "Fade must be 60000 ms or less.",
    "Fade must be 0 or greater.",
  ]);
  expect([95.5, 12, 1.006].map(formatSeconds)).toEqual(["95.5s", "12s", "1.01s"]);
});
