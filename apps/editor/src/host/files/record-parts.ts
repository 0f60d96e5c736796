import { isAscii } from "node:buffer";
import { randomUUID } from "node:crypto";
import { KnownBytes } from "./known-bytes";

const LINE_FEED = 0x0a;
const SPACE = 0x20;
const OPENING = 0x7b;
export const CLOSING = 0x7d;

const PART_INDENTATION = 8;

interface Part {
  value: unknown;
  /** The record that it was read for last. */
  record: number;
}

/**
 * Parses records whose lists have much in common, such as the frames of clips that were drawn on the same pattern,
 * and the tiles of tilesets with the same ground. What was read before is the same object again: most of the time and
 * of the memory that a large project takes would go into copies.
 *
 * Inside one record every entry stays an object of its own, so that it can be found in its list.
 */
export class RecordParts {
  readonly #known = new KnownBytes<Part>();
  readonly #placeholder = randomUUID();
  #record = 0;

  /** Takes the text of one record as it stands in a file of records. Fails with a `SyntaxError` for any other form. */
  parse(bytes: Buffer): unknown {
    this.#record += 1;
    const outline: string[] = [];
    const parts: unknown[] = [];
    let start = 0;
    for (;;) {
      const partStart = findBrace(bytes, OPENING, PART_INDENTATION, start);
      const partEnd = partStart < 0 ? -1 : findBrace(bytes, CLOSING, PART_INDENTATION, partStart);
      if (partEnd < 0) break;
      outline.push(textOf(bytes, start, partStart));
      start = partEnd + 1;
      parts.push(this.#part(bytes, partStart, start));
    }
    outline.push(textOf(bytes, start, bytes.length));
    const record = JSON.parse(outline.join(`"${this.#placeholder}"`));
    if (parts.length > 0) this.#fill(record, parts);
    return record;
  }

  #part(bytes: Buffer, start: number, end: number): unknown {
    const parse = () => JSON.parse(textOf(bytes, start, end));
    const known = this.#known.get(bytes, start, end, () => ({ value: parse(), record: 0 }));
    if (known.record === this.#record) return parse();
    known.record = this.#record;
    return known.value;
  }

  /** The parts are entries of the record's own lists, in their order. */
  #fill(record: object, parts: readonly unknown[]): void {
    let next = 0;
    for (const list of Object.values(record)) {
      if (!Array.isArray(list)) continue;
      for (let index = 0; index < list.length; index += 1) {
        if (list[index] === this.#placeholder) list[index] = parts[next++];
      }
    }
    if (next !== parts.length) throw new SyntaxError("The lists of this record lie elsewhere.");
  }
}

/** Finds the next brace that begins a line with so many spaces before it. Texts never hold a line feed. */
export function findBrace(bytes: Buffer, brace: number, indentation: number, from: number): number {
  for (let found = bytes.indexOf(brace, from); found >= 0; found = bytes.indexOf(brace, found + 1)) {
    let before = found - 1;
    while (bytes[before] === SPACE) before -= 1;
    if (bytes[before] === LINE_FEED && found - before === indentation + 1) return found;
  }
  return -1;
}

/** Most records are plain English, and a text of one byte a character takes half the memory. */
function textOf(bytes: Buffer, start: number, end: number): string {
  return bytes.toString(isAscii(bytes.subarray(start, end)) ? "latin1" : "utf8", start, end);
}
