import type { PackedCells } from "@halvane/shared/model/cell-lists";
import { finish } from "@halvane/shared/model/steps";
import { arePackedCells, isLongList, packCells } from "../../bridge/packed-cells";
import { cellLines } from "./cell-lines";

/**
 * The text of a project's JSON files: two-space indentation and a final line feed, exactly as
 * `JSON.stringify` writes it.
 *
 * The cell lists of a large map make hundreds of megabytes. They are written piece by piece into one
 * small buffer, which is many times faster than a text of that size and never holds up the host for long.
 * Each piece must be used before the next one is asked for.
 *
 * With a memory, long texts are made only once. The value's parts must never be changed in place then.
 */
export function* jsonText(value: unknown, memory?: TextMemory): Generator<string | Uint8Array> {
  yield* valueText(value, 0, memory);
  yield "\n";
}

export interface TextMemory {
  records: WeakMap<object, { depth: number; text: Uint8Array }>;
  /** As `cellLines`. */
  cells(cells: PackedCells, indentation: string): Iterable<Uint8Array>;
  /** Answers what shall stand in the place of a text in `records`. */
  longText?(text: Uint8Array): Uint8Array;
}

const INDENTATION = "  ";
const LONG_TEXT = 100_000;

function* valueText(value: unknown, depth: number, memory?: TextMemory): Generator<string | Uint8Array> {
  const known = knownText(value, depth, memory);
  if (known) {
    yield memory?.longText?.(known) ?? known;
    return;
  }
  const cells = cellsOf(value);
  if (!cells && (isLongList(value) || !(holdsCells(value) || holdsRememberedParts(value, depth, memory)))) {
    yield newText(value, depth, memory);
    return;
  }
  const indentation = INDENTATION.repeat(depth);
  if (cells) {
    yield "[";
    const lines = indentation + INDENTATION;
    yield* memory ? memory.cells(cells, lines) : cellLines(cells, lines);
    yield `\n${indentation}]`;
    return;
  }
  const isList = Array.isArray(value);
  let separator = isList ? "[" : "{";
  for (const [key, entry] of Object.entries(value as object)) {
    if (entry === undefined && !isList) continue;
    yield `${separator}\n${indentation}${INDENTATION}${isList ? "" : `${JSON.stringify(key)}: `}`;
    yield* valueText(entry ?? null, depth + 1, memory);
    separator = ",";
  }
  yield `\n${indentation}${isList ? "]" : "}"}`;
}

function cellsOf(value: unknown) {
  if (arePackedCells(value)) return value;
  return isLongList(value) ? finish(packCells(value)) : undefined;
}

/** A project and its database are new objects after each edit; most of the lists in them are not. */
function holdsRememberedParts(value: unknown, depth: number, memory?: TextMemory): boolean {
  if (!memory || depth > 1 || typeof value !== "object" || value === null) return false;
  return !Array.isArray(value) && Object.values(value).some((entry) => typeof entry === "object");
}

function knownText(value: unknown, depth: number, memory?: TextMemory): Uint8Array | undefined {
  const known = typeof value === "object" && value !== null ? memory?.records.get(value) : undefined;
  return known?.depth === depth ? known.text : undefined;
}

function newText(value: unknown, depth: number, memory?: TextMemory): string | Uint8Array {
  const text = plainText(value, depth);
  if (!memory || typeof value !== "object" || value === null || text.length < LONG_TEXT) return text;
  const bytes = Buffer.from(text);
  memory.records.set(value, { depth, text: bytes });
  return memory.longText?.(bytes) ?? bytes;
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
