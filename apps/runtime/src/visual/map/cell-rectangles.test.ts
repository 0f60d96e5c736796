/*
 * Checks the covering on small pictures, in which each `#` is a cell of the set.
 */
import { expect, it } from "vitest";
import { cellRectangles } from "./cell-rectangles";

const covering = (...rows: string[]) => {
  const cells = [...rows.join("")].flatMap((cell, index) => (cell === "#" ? [index] : []));
  return cellRectangles(new Set(cells), rows[0]!.length, rows.length).map(
    ({ x, y, width, height }) => `${x},${y} ${width}x${height}`,
  );
};

it("covers cells with few rectangles", () => {
  expect(covering("###", "###")).toEqual(["0,0 3x2"]);
  expect(covering("...", "...")).toEqual([]);
  // Runs of another width start a new rectangle, and so does the right column after its gap.
  expect(covering("##.#", "##..", ".#.#", ".#.#")).toEqual(["0,0 2x2", "3,0 1x1", "1,2 1x2", "3,2 1x2"]);
});
