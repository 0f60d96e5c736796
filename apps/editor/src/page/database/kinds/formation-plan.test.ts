import { expect, it } from "vitest";
import { gridLines } from "./formation-plan";

it("draws a grid line for each tile, or fewer for a wide formation", () => {
  expect(gridLines(3)).toEqual([-3, -2, -1, 0, 1, 2, 3]);
  expect(gridLines(41)).toHaveLength(27);
  expect(gridLines(1e20).length).toBeLessThan(45);
});
