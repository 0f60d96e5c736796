import { runSync } from "@halvane/shared/model/sliced-work";
import { expect, it } from "vitest";
import { decodeCells, encodeRuns } from "./cell-runs";

const CELL_COUNT = 20_000;
const cells = (cellAt: (index: number) => number) =>
  Array.from({ length: CELL_COUNT }, (_, index) => cellAt(index));

it.each([
  ["a single tile everywhere", Int16Array.from(cells(() => -1)), true],
  ["runs of many lengths", Int16Array.from(cells((index) => Math.floor(Math.sqrt(index * 40)))), true],
  ["large numbers", Int32Array.from(cells((index) => 2 ** 31 - 1 - (index >> 9))), true],
  ["a different tile in each cell", Int16Array.from(cells((index) => index)), false],
  ["booleans", Uint8Array.from(cells((index) => (index < 9000 ? 1 : 0))), false],
])("encodes and decodes %s", (_name, packed, becomesShorter) => {
  const carried = encodeRuns(packed);
  expect(carried !== packed).toBe(becomesShorter);
  const list = Array.from(packed, (cell) => (packed instanceof Uint8Array ? cell === 1 : cell));
  expect(runSync(decodeCells(carried))).toEqual(list);
});
