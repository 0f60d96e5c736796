import type { PackedCells } from "@halvane/shared/model/cell-lists";
import { runSync } from "@halvane/shared/model/sliced-work";
import { arePackedCells, isLongList, packCells } from "../../bridge/packed-cells";
import { cellLines } from "./cell-lines";
import { inLargePieces } from "./large-pieces";

/**
 * The text of a project's JSON files: two-space indentation and a final line feed, exactly as
 * `JSON.stringify` writes it.
 *
 * The cell lists of a large map make hundreds of megabytes. They are written piece by piece into one
 * small buffer, which is many times faster than a text of that size and never holds up the host for long.
 * Each piece must be used before the next one is asked for.
 */
export function* jsonText(value: unknown): Generator<Uint8Array> {
  yield* inLargePieces(wholeText(value));
}

function* wholeText(value: unknown): Generator<string | Uint8Array> {
  yield* valueText(value, 0);
  yield "\n";
}

const INDENTATION = "  ";
/** From here on the text of records is made one by one: short texts cost a fifth of one as long as them all. */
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
    // Texts in it never hold a line feed.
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

/** Looks no further than to the first part that is one. */
export function holds(value: unknown, isPart: (value: unknown) => boolean): boolean {
  if (typeof value !== "object" || value === null) return false;
  return isPart(value) || Object.values(value).some((entry) => holds(entry, isPart));
}

export const areCells = (value: unknown) => arePackedCells(value) || isLongList(value);

const areCellsOrManyRecords = (value: unknown) =>
  areCells(value) || (Array.isArray(value) && value.length >= MANY_RECORDS && typeof value[0] === "object");
