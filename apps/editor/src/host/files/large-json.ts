import { randomUUID } from "node:crypto";
import type { PackedCells } from "@halvane/shared/model/cell-lists";
import { CellListReader } from "./cell-list-reader";
import { parseJson, utf8Text } from "./file-text";
import { readInPieces } from "./read-in-pieces";

const LINE_FEED = 0x0a;
const LIST_START = "[\n";
const LONG_LIST_LENGTH = 10_000;

/** Receives each long list of cells as soon as it is read. */
export type OnCells = (cells: PackedCells) => void;

/**
 * Parses a JSON file that mostly consists of lists of numbers or booleans, one entry on each line, as `jsonText`
 * writes them. These lists are parsed directly from the bytes into packed arrays, in a sixth of the time.
 * `JSON.parse` handles the rest, and every file in another format.
 */
export async function readLargeJson(filePath: string, onCells?: OnCells): Promise<unknown> {
  const text = new TextWithoutCellLists(onCells);
  await readInPieces(filePath, (bytes, isEnd) => {
    const linesEnd = isEnd ? bytes.length : bytes.lastIndexOf(LINE_FEED) + 1;
    text.add(bytes, linesEnd);
    return linesEnd;
  });
  return text.parse();
}

class TextWithoutCellLists {
  readonly #texts: string[] = [];
  readonly #lists = new Map<string, PackedCells>();
  readonly #placeholder = randomUUID();
  readonly #reader = new CellListReader();
  readonly #onCells: OnCells | undefined;
  #isInList = false;

  constructor(onCells: OnCells | undefined) {
    this.#onCells = onCells;
  }

  add(lines: Buffer, end: number): void {
    let position = 0;
    while (position < end) {
      position = this.#isInList ? this.#readList(lines, position, end) : this.#readText(lines, position, end);
    }
  }

  parse(): unknown {
    return this.#fill(parseJson(this.#texts.join("")));
  }

  /** Collects the text up to the next list that may contain cells. */
  #readText(lines: Buffer, start: number, end: number): number {
    let position = start;
    while (position < end && !this.#isInList) {
      const found = lines.indexOf(LIST_START, position);
      if (found < 0 || found >= end) {
        position = end;
        break;
      }
      position = found + LIST_START.length;
      this.#isInList = position === end || CellListReader.canStart(lines, position);
    }
    this.#texts.push(utf8Text(lines.subarray(start, position)));
    this.#reader.restart();
    return position;
  }

  #readList(lines: Buffer, start: number, end: number): number {
    const position = this.#reader.read(lines, start, end);
    if (position === end && !this.#reader.isComplete) return position;
    this.#isInList = false;
    if (this.#reader.isComplete && this.#reader.length >= LONG_LIST_LENGTH) {
      const name = `${this.#placeholder}-${this.#lists.size}`;
      const cells = this.#reader.packed();
      this.#lists.set(name, cells);
      this.#onCells?.(cells);
      this.#texts.push(`"${name}"`);
    } else {
      const list = this.#reader.toList();
      this.#texts.push(list.join(","), this.#reader.isComplete || list.length === 0 ? "" : ",");
    }
    return position;
  }

  /** Replaces the placeholders with the packed lists. */
  #fill(value: unknown): unknown {
    if (typeof value !== "object" || value === null || this.#lists.size === 0) return value;
    if (Array.isArray(value) && value.length === 1 && typeof value[0] === "string") {
      const list = this.#lists.get(value[0]);
      if (list) return list;
    }
    const record = value as Record<string, unknown>;
    for (const key of Object.keys(record)) record[key] = this.#fill(record[key]);
    return record;
  }
}
