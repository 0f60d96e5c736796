import { expect, it } from "vitest";
import { stepInList } from "./step-in-list";

it.each([
  ["ArrowDown", 4, 1, 5],
  ["ArrowDown", 4, 3, 7],
  ["ArrowDown", 17, 3, 19],
  ["ArrowDown", 18, 3, 18],
  ["ArrowUp", 2, 3, 2],
  ["PageUp", 14, 3, 2],
  ["ArrowRight", 4, 3, 5],
  ["PageUp", 12, 1, 2],
  ["PageUp", 2, 1, 0],
  ["End", 0, 1, 19],
  ["ArrowDown", -1, 3, 0],
  ["Enter", 4, 1, undefined],
  ["a", 4, 1, undefined],
])("moves with %s from %d, in %d columns, to %s", (key, from, columns, to) => {
  expect(stepInList(key, from, 20, columns)).toBe(to);
  expect(stepInList(key, -1, 0, columns)).toBeUndefined();
});
