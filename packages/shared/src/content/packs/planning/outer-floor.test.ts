/*
 * Expands the fantasy pack and collects the distinct columns with ground cells in the cottage
 * bedroom stamp, which must be 0 to width - 2, so the last column has none.
 */
import { expect, test } from "vitest";
import { expandGenrePack } from "../expand-pack";
import { PACKS } from "../registry";

test("the ground around a room is visible at its right edge, and the room's own floor everywhere else", () => {
  const { mapStamps } = expandGenrePack(PACKS.find(({ id }) => id === "fantasy")!);
  const { width, cells } = mapStamps.find(({ id }) => id === "stamp-fantasy-cottage-bedroom")!;
  const columns = cells.filter(({ layer }) => layer === "ground").map(({ x }) => x);
  expect([...new Set(columns)].sort((a, b) => a - b)).toEqual(Array.from({ length: width - 1 }, (_, x) => x));
});
