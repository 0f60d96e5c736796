import { describe, expect, it } from "vitest";
import { constrainActionMotion } from "./action-motion";
import { wallBoxesIn } from "./walls";

const body = { x: 0, y: 0, width: 10, height: 10 };

describe("moving a body past obstacles", () => {
  it.each([
    ["stops at a wall", 50, 0, { x: 20, y: -5, width: 10, height: 30 }, { x: 10, y: 0 }],
    ["does not pass a thin wall at speed", 500, 0, { x: 40, y: 0, width: 1, height: 10 }, { x: 30, y: 0 }],
    [
      "does not pass a thin wall at any speed",
      1e15,
      0,
      { x: 40, y: 0, width: 1, height: 10 },
      { x: 30, y: 0 },
    ],
    ["does not move into a wall it touches", 8, 0, { x: 10, y: 0, width: 10, height: 10 }, { x: 0, y: 0 }],
    [
      "stops at a wall that it overlaps by a rounding error",
      8,
      0,
      { x: 10 - 1e-13, y: 0, width: 9, height: 9 },
      { x: 0, y: 0 },
    ],
    [
      "passes a wall that it overlaps by a rounding error",
      20,
      0,
      { x: 12, y: 10 - 1e-13, width: 9, height: 9 },
      { x: 20, y: 0 },
    ],
    ["slides along a wall", 20, 20, { x: 12, y: -50, width: 10, height: 200 }, { x: 2, y: 20 }],
    ["gets out of a wall it stands in", 20, 0, { x: 5, y: 5, width: 10, height: 10 }, { x: 20, y: 0 }],
    ["passes a wall that it only touches", 20, 0, { x: 12, y: 10, width: 10, height: 10 }, { x: 20, y: 0 }],
    ["stays in place without a motion", 0, 0, { x: 12, y: 0, width: 10, height: 10 }, { x: 0, y: 0 }],
  ])("%s", (_, dx, dy, obstacle, expected) => {
    const moved = constrainActionMotion(body, dx, dy, [obstacle]);
    expect(moved.x).toBeCloseTo(expected.x);
    expect(moved.y).toBeCloseTo(expected.y);
  });

  it("stays within the bounds", () => {
    const bounds = { x: 0, y: 0, width: 30, height: 12 };
    expect(constrainActionMotion(body, 100, 100, [], bounds)).toEqual({ x: 20, y: 2 });
  });
});

describe("the walls around a body", () => {
  it("are the blocked cells that it touches, merged along their row", () => {
    const rows = ["....", ".##.", "...#"];
    const map = {
      width: 4,
      height: 3,
      tileWidth: 10,
      tileHeight: 10,
      collision: [...rows.join("")].map((cell) => cell === "#"),
    };
    expect(wallBoxesIn(map, { x: -50, y: 5, width: 74, height: 9 })).toEqual([
      { x: 10, y: 10, width: 20, height: 10 },
    ]);
    expect(wallBoxesIn(map, { x: 0, y: 0, width: 999, height: 999 })).toHaveLength(2);
  });
});
