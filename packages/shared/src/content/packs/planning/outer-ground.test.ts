/*
 * Compares the columns that have ground cells in the expanded cottage bedroom with the range 0 to
 * width - 2: a gap further left would fail, as would floor in the last column.
 */
import { expect, test } from "vitest";
import { expandGenrePack } from "../expand-pack";
import { PACKS } from "../registry";

test("right of its walls a stamped room shows the ground that it stands on, and its own floor everywhere else", () => {
  const { mapStamps } = expandGenrePack(PACKS.find(({ id }) => id === "fantasy")!);
  const { width, cells } = mapStamps.find(({ id }) => id === "stamp-fantasy-cottage-bedroom")!;
  const columns = cells.filter(({ layer }) => layer === "ground").map(({ x }) => x);
  expect([...new Set(columns)].sort((a, b) => a - b)).toEqual(Array.from({ length: width - 1 }, (_, x) => x));
});
