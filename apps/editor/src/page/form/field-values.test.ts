import { expect, it } from "vitest";
import { z } from "zod";
import { numberFrom, parseTags, setOptional } from "./field-values";
import { recordFaults } from "./record-faults";

it.each([
  ["", { min: 1, max: 9 }, 1],
  ["12.4", { min: 1, max: 9 }, 9],
  ["2.6", { whole: true }, 3],
  ["0.5", { min: 0, max: 1 }, 0.5],
  ["-3", {}, -3],
  ["-0.4", { min: 0, whole: true }, 0],
])("reads %j within %o as %d", (text, bounds, expected) => {
  expect(numberFrom(text, bounds)).toBe(expected);
});

it("trims tags and drops empty ones", () => {
  expect(parseTags(" water, ,deep ,")).toEqual(["water", "deep"]);
});

it("removes an optional field that is emptied", () => {
  const tile: { group?: string } = { group: "grass" };
  setOptional(tile, "group", "");
  expect("group" in tile).toBe(false);
});

it("returns validation errors by the path of the value", () => {
  const rules = z.object({ stats: z.object({ attack: z.int().max(99) }), name: z.string().min(1) });
  const faults = recordFaults(rules, { stats: { attack: 120 }, name: "" });
  expect(Object.fromEntries(faults)).toEqual({
    "stats.attack": "Enter at most 99.",
    name: "Enter some text.",
  });
});
