/*
 * Pins down how vectors become directions, including ties and characters who have stopped. On the
 * screen, y grows downward, so a negative y points north.
 */
import { describe, expect, it } from "vitest";
import { cardinalFromVector, directionFromVector, directionVector } from "./directions";

describe("directions", () => {
  it("turns an exact diagonal sideways, and any other vector to its longer axis", () => {
    expect(cardinalFromVector(1, 1)).toBe("east");
    expect(cardinalFromVector(1, -2)).toBe("north");
  });

  it.each([
    ["west", "west"],
    ["northeast", "north"],
    ["southwest", "south"],
  ] as const)("with four directions, a character who stops while facing %s faces %s", (facing, expected) => {
    // Such a tiny vector counts as no movement, so the previous facing decides.
    expect(directionFromVector(0.0005, -0.0002, facing, false)).toBe(expected);
  });

  it("measures angles from east toward south", () => {
    expect(directionVector("south")).toEqual({ x: 0, y: 1, angle: Math.PI / 2 });
  });
});
