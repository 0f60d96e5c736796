import type { PackedCells } from "@halvane/shared/model/cell-lists";
import { finish } from "@halvane/shared/model/steps";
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
 *
 * With a memory, long texts are made only once, and without lines and spaces. The value's parts must never be changed in
 * place then.
 */
export function* jsonText(value: unknown, memory?: TextMemory): Generator<Uint8Array> {
  yield* inLargePieces(wholeText(value, memory));
}

function* wholeText(value: unknown, memory?: TextMemory): Generator<string | Uint8Array> {
  yield* valueText(value, 0, memory);
  yield "\n";
}

export interface TextMemory {
  records: WeakMap<object, Uint8Array>;
  /** For a list whose records are long: an edit makes a new list, and changes one of them. */
  holdsLongRecords?(value: unknown): boolean;
  /** As `cellLines`. */
  cells(cells: PackedCells, indentation: string): Iterable<Uint8Array>;
  /** Answers what shall stand in the place of a text in `records`. */
  longText?(text: Uint8Array): Uint8Array;
}

const INDENTATION = "  ";
const LONG_TEXT = 2000;
/** From here on the text of records is made one by one: short texts cost a fifth of one as long as them all. */
const MANY_RECORDS = 50;

function* valueText(value: unknown, depth: number, memory?: TextMemory): Generator<string | Uint8Array> {
  const known = typeof value === "object" && value !== null && memory?.records.get(value);
  if (known) {
    yield memory?.longText?.(known) ?? known;
    return;
  }
  const cells = cellsOf(value);
  const isDivided =
    cells ||
    (!isLongList(value) &&
      (memory?.holdsLongRecords?.(value) ||
        holdsRememberedParts(value, depth, memory) ||
        holds(value, memory ? areCells : areCellsOrManyRecords)));
  if (!isDivided) {
    yield memory ? rememberedText(value, memory) : plainText(value, depth);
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

function rememberedText(value: unknown, memory: TextMemory): Uint8Array {
  const text = Buffer.from(JSON.stringify(value));
  if (typeof value !== "object" || value === null || text.length < LONG_TEXT) return text;
  memory.records.set(value, text);
  return memory.longText?.(text) ?? text;
}

/** The text of a value as it stands inside `depth` others: it is put into as many lists, whose text is cut off. */
function plainText(value: unknown, depth: number): string {
  const text = JSON.stringify(insideLists(value, depth), null, INDENTATION);
  const { before, after } = surroundings(depth);
  return text.slice(before, text.length - after);
}

function insideLists(value: unknown, depth: number): unknown {
  let outer = value;
  for (let level = 0; level < depth; level += 1) outer = [outer];
  return outer;
}

const knownSurroundings: { before: number; after: number }[] = [];

/** How much text `depth` lists put before and after what is inside them. */
function surroundings(depth: number) {
  let known = knownSurroundings[depth];
  if (!known) {
    const [before, after] = JSON.stringify(insideLists(0, depth), null, INDENTATION).split("0");
    known = { before: before!.length, after: after!.length };
    knownSurroundings[depth] = known;
  }
  return known;
}

/** Looks no further than to the first part that is one. */
function holds(value: unknown, isPart: (value: unknown) => boolean): boolean {
  if (typeof value !== "object" || value === null) return false;
  return isPart(value) || Object.values(value).some((entry) => holds(entry, isPart));
}

const areCells = (value: unknown) => arePackedCells(value) || isLongList(value);

const areCellsOrManyRecords = (value: unknown) =>
  areCells(value) || (Array.isArray(value) && value.length >= MANY_RECORDS && typeof value[0] === "object");
