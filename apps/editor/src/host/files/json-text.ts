import type { PackedCells } from "@halvane/shared/model/cell-lists";
import { runSync } from "@halvane/shared/model/sliced-work";
import { arePackedCells, isLongList, packCells } from "../../bridge/packed-cells";
import { cellLines } from "./cell-lines";
import { inLargePieces } from "./large-pieces";

/**
 * Returns the text of a project's JSON file, exactly as `JSON.stringify` writes it with two-space indentation, plus a
 * final line feed.
 *
 * The cell lists of a large map take hundreds of megabytes. They are written piece by piece into one small buffer,
 * which is many times faster than one long text and never blocks the host for long. Use each piece before you request
 * the next.
 */
export function* jsonText(value: unknown): Generator<Uint8Array> {
  yield* inLargePieces(wholeText(value));
}

function* wholeText(value: unknown): Generator<string | Uint8Array> {
  yield* valueText(value, 0);
  yield "\n";
}

const INDENTATION = "  ";
/**
 * Lists with at least this many records are formatted record by record: many short texts take a fifth of the time of
 * one long text.
 */
const MANY_RECORDS = 50;

function* valueText(value: unknown, depth: number): Generator<string | Uint8Array> {
  const cells = cellsOf(value);
  const indentation = INDENTATION.repeat(depth);
  if (cells) {
    yield "[";
    yield* cellLines(cells, indentation + INDENTATION);
    yield `\n${indentation}]`;
    return;
  }
  if (isLongList(value) || !holds(value, areCellsOrManyRecords)) {
    // Strings in JSON never contain a line feed, so this only changes the indentation.
    yield JSON.stringify(value, null, INDENTATION).replaceAll("\n", `\n${indentation}`);
    return;
  }
  const isList = Array.isArray(value);
  let separator = isList ? "[" : "{";
  for (const [key, entry] of Object.entries(value as object)) {
    if (entry === undefined && !isList) continue;
    yield `${separator}\n${indentation}${INDENTATION}${isList ? "" : `${JSON.stringify(key)}: `}`;
    yield* valueText(entry ?? null, depth + 1);
    separator = ",";
  }
  yield `\n${indentation}${isList ? "]" : "}"}`;
}

export function cellsOf(value: unknown): PackedCells | undefined {
  if (arePackedCells(value)) return value;
  return isLongList(value) ? runSync(packCells(value)) : undefined;
}

/** Whether `isPart` accepts the value or any value nested in it. */
export function holds(value: unknown, isPart: (value: unknown) => boolean): boolean {
  if (typeof value !== "object" || value === null) return false;
  return isPart(value) || Object.values(value).some((entry) => holds(entry, isPart));
}

export const areCells = (value: unknown) => arePackedCells(value) || isLongList(value);

const areCellsOrManyRecords = (value: unknown) =>
  areCells(value) || (Array.isArray(value) && value.length >= MANY_RECORDS && typeof value[0] === "object");
