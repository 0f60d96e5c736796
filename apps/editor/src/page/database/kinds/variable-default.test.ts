import { expect, it } from "vitest";
import { defaultText, readDefault } from "./variable-default";

it.each([
  ["number", " 12.5 ", 12.5],
  ["number", "12,5", 12.5],
  ["number", "", 0],
  // An unfinished number, which isn't valid yet.
  ["number", "-", 7],
  ["number", "many", 7],
  ["boolean", "true", true],
  ["boolean", "tru", false],
  ["string", " kept ", " kept "],
  ["position", '{"x":1,"y":2}', '{"x":1,"y":2}'],
] as const)("parses the default value of a %s from %j", (type, text, value) => {
  expect(readDefault(text, { id: "v", name: "V", description: "", type, defaultValue: 7 })).toBe(value);
});

it("formats a stored position", () => {
  expect(defaultText({ x: 3, y: 4 })).toBe('{"x":3,"y":4}');
});
