import { expect, it } from "vitest";
import { numberFrom, parseTags, setOptional } from "./field-values";

it.each([
  ["", { min: 1, max: 9 }, 1],
  ["12.4", { min: 1, max: 9 }, 9],
  ["2.6", { whole: true }, 3],
  ["0.5", { min: 0, max: 1 }, 0.5],
  ["-3", {}, -3],
  ["-0.4", { min: 0, whole: true }, 0],
])("takes %j within %o as %d", (text, bounds, expected) => {
  expect(numberFrom(text, bounds)).toBe(expected);
});

it("reads tags without blanks and empty ones", () => {
  expect(parseTags(" water, ,deep ,")).toEqual(["water", "deep"]);
});

it("removes an optional field that is emptied", () => {
  const tile: { group?: string } = { group: "grass" };
  setOptional(tile, "group", "");
  expect("group" in tile).toBe(false);
});
