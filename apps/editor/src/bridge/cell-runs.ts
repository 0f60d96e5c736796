import { arePackedNumbers, type PackedCells, type PackedNumbers } from "@halvane/shared/model/cell-lists";
import type { SlicedWork } from "@halvane/shared/model/sliced-work";
import { unpackCells } from "./packed-cells";

/**
 * A large map's cells, run-length encoded for the page. Most maps have long runs of equal cells, and encoding these
 * is faster than allocating memory for every cell.
 */
export interface CellRuns {
  values: PackedNumbers;
  /** The length of each value's run, at most 255. Longer runs are split. */
  counts: Uint8Array;
  length: number;
}

const LONGEST_RUN = 255;
/** The maximum number of runs per cell. With more runs, encoding would hardly save memory. */
const MOST_RUNS = 0.5;
const RUNS_IN_ONE_STEP = 100_000;

/** Encodes cells as runs. Returns booleans unchanged, and also numbers if runs would hardly save memory. */
export function encodeRuns(cells: PackedCells): PackedCells | CellRuns {
  if (!arePackedNumbers(cells)) return cells;
  const most = Math.floor(cells.length * MOST_RUNS);
  const values = cells instanceof Int16Array ? new Int16Array(most) : new Int32Array(most);
  const counts = new Uint8Array(most);
  let run = 0;
  for (let start = 0; start < cells.length; run += 1) {
    if (run === most) return cells;
    const value = cells[start]!;
    const longest = Math.min(cells.length, start + LONGEST_RUN);
    let end = start + 1;
    while (end < longest && cells[end] === value) end += 1;
    values[run] = value;
    counts[run] = end - start;
    start = end;
  }
  // Copied, because sending a part of an array sends its whole buffer.
  return { values: values.slice(0, run), counts: counts.slice(0, run), length: cells.length };
}

export function* decodeCells(cells: PackedCells | CellRuns): SlicedWork<unknown[]> {
  if (!("counts" in cells)) return yield* unpackCells(cells);
  const { values, counts, length } = cells;
  const list = new Array<number>(length);
  yield;
  let place = 0;
  for (let start = 0; start < counts.length; start += RUNS_IN_ONE_STEP) {
    const end = Math.min(counts.length, start + RUNS_IN_ONE_STEP);
    for (let run = start; run < end; run += 1) {
      const value = values[run]!;
      for (const runEnd = place + counts[run]!; place < runEnd; place += 1) list[place] = value;
    }
    yield;
  }
  return list;
}
