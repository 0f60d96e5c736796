import { expect, it } from "vitest";
import type { Box } from "../../movement/action-motion";
import { pastCorner } from "./round-corners";

const RIGHT = { x: 1, y: 0 };
const LONGEST = 8;
const BOUNDS = { x: 0, y: 0, width: 200, height: 200 };
/** Its right side touches an obstacle that begins at 100. */
const body = { x: 83, y: 100, width: 17, height: 12 };
const wall = (from: number, to: number, x = 100): Box => ({ x, y: from, width: 50, height: to - from });

it.each<[string, Box[], number]>([
  ["free ground", [], 0],
  ["a flat wall", [wall(0, 200)], 0],
  ["a corner below", [wall(107, 200)], -5],
  ["a corner above", [wall(0, 108)], 8],
  ["a corner that is too far away", [wall(0, 109)], 0],
  ["a wall that only touches the body", [wall(0, 100), wall(112, 200)], 0],
  ["a passage above", [wall(0, 90), wall(107, 200)], -5],
  ["a passage that fits closely", [wall(0, 95), wall(107, 200)], -5],
  ["a passage that is too narrow", [wall(0, 96), wall(107, 200)], 0],
  ["a post", [wall(104, 106)], 6],
  ["a corner beside a wall that touches the body", [wall(107, 200), wall(0, 100, 40)], 0],
  ["a blocked passage", [wall(107, 200), wall(90, 100, 104)], 0],
  ["a passage that is blocked further away", [wall(107, 200), wall(90, 100, 109)], -5],
])("returns the distance to step aside at %s", (_name, obstacles, expected) => {
  expect(pastCorner(body, RIGHT, obstacles, LONGEST, BOUNDS)).toBe(expected);
});

it("works to the left and up, and at the edge of the map", () => {
  const corner = [{ x: 0, y: 0, width: 100, height: 100 }];
  const left = { x: 100, y: 97, width: 17, height: 12 };
  const up = { x: 97, y: 100, width: 17, height: 12 };
  expect(pastCorner(left, { x: -1, y: 0 }, corner, LONGEST, BOUNDS)).toBe(3);
  expect(pastCorner(up, { x: 0, y: -1 }, corner, LONGEST, BOUNDS)).toBe(3);
  expect(pastCorner(up, { x: 0, y: -1 }, corner, LONGEST, { ...BOUNDS, width: 116 })).toBe(0);
});

it("ignores rounding errors", () => {
  const corner = [wall(112 - 1e-13, 200), wall(0, 100 + 1e-13)];
  expect(pastCorner(body, RIGHT, corner, LONGEST, BOUNDS)).not.toBe(0);
});
