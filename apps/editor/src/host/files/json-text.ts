import { arePackedCells, finish, isLongList, packCells } from "../../bridge/packed-cells";
import { cellLines } from "./cell-lines";

/**
 * The text of a project's JSON files: two-space indentation and a final line feed, exactly as
 * `JSON.stringify` writes it.
 *
 * The cell lists of a large map make hundreds of megabytes. They are written piece by piece into one
 * small buffer, which is many times faster than a text of that size and never holds up the host for long.
 * Each piece must be used before the next one is asked for.
 */
export function* jsonText(value: unknown): Generator<string | Uint8Array> {
  yield* valueText(value, 0);
  yield "\n";
}

const INDENTATION = "  ";

function* valueText(value: unknown, depth: number): Generator<string | Uint8Array> {
  const cells = cellsOf(value);
  if (!cells && (isLongList(value) || !holdsCells(value))) {
    yield plainText(value, depth);
    return;
  }
  const indentation = INDENTATION.repeat(depth);
  if (cells) {
    yield "[";
    yield* cellLines(cells, indentation + INDENTATION);
    yield `\n${indentation}]`;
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

function cellsOf(value: unknown) {
  if (arePackedCells(value)) return value;
  return isLongList(value) ? finish(packCells(value)) : undefined;
}

/** The text of a value as it stands inside `depth` others: it is put into as many lists, whose text is cut off. */
function plainText(value: unknown, depth: number): string {
  const wrapped = (inner: unknown) => {
    let outer = inner;
    for (let level = 0; level < depth; level += 1) outer = [outer];
    return JSON.stringify(outer, null, INDENTATION);
  };
  const [before, after] = wrapped(0).split("0") as [string, string];
  const text = wrapped(value);
  return text.slice(before.length, text.length - after.length);
}

function holdsCells(value: unknown): boolean {
  if (typeof value !== "object" || value === null) return false;
  return arePackedCells(value) || isLongList(value) || Object.values(value).some(holdsCells);
}
