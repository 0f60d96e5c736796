import { isAscii } from "node:buffer";
import { randomUUID } from "node:crypto";
import { utf8Text } from "./file-text";
import { KnownBytes } from "./known-bytes";
import { findSecondKey } from "./merge-conflict";

const LINE_FEED = 0x0a;
const SPACE = 0x20;
const OPENING = 0x7b;
export const CLOSING = 0x7d;
const LIST_OPENING = 0x5b;
const LIST_CLOSING = 0x5d;

const LIST_INDENTATION = 6;
const ENTRY_INDENTATION = 8;
/** Longer lists seldom are equal as a whole: their entries are. */
const LONGEST_PART_BYTES = 64 * 1024;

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
 * Inside one record every list and every entry stays an object of its own, so that it can be found in its place.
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
    for (let place = nextPart(bytes, start); place; place = nextPart(bytes, start)) {
      outline.push(textOf(bytes, start, place.start));
      parts.push(this.#part(bytes, place.start, place.end));
      start = place.end;
    }
    outline.push(textOf(bytes, start, bytes.length));
    const record = parsePart(outline.join(`"${this.#placeholder}"`));
    if (parts.length > 0) this.#fill(record, parts);
    return record;
  }

  #part(bytes: Buffer, start: number, end: number): unknown {
    const parse = () => parsePart(textOf(bytes, start, end));
    const known = this.#known.get(bytes, start, end, () => ({ value: parse(), record: 0 }));
    if (known.record === this.#record) return parse();
    known.record = this.#record;
    return known.value;
  }

  /** The parts are the record's own lists, or entries of these, in their order. */
  #fill(record: Record<string, unknown>, parts: readonly unknown[]): void {
    let next = 0;
    for (const [key, value] of Object.entries(record)) {
      if (value === this.#placeholder) record[key] = parts[next++];
      if (!Array.isArray(value)) continue;
      for (let index = 0; index < value.length; index += 1) {
        if (value[index] === this.#placeholder) value[index] = parts[next++];
      }
    }
    if (next !== parts.length) throw new SyntaxError("The record's lists are in other places.");
  }
}

/** Whoever parses the whole text can tell where it has two. */
function parsePart(text: string) {
  if (findSecondKey(text)) throw new SyntaxError("A record has a key twice.");
  return JSON.parse(text);
}

interface Place {
  start: number;
  end: number;
}

/** A list of records, or the next entry of one that is too long to be a part. */
function nextPart(bytes: Buffer, from: number): Place | undefined {
  const entry = findAtLineStart(bytes, OPENING, ENTRY_INDENTATION, from);
  if (entry < 0) return undefined;
  const list = entry - ENTRY_INDENTATION - 2;
  if (bytes[list] === LIST_OPENING) {
    const nearby = bytes.subarray(0, list + LONGEST_PART_BYTES);
    const end = findAtLineStart(nearby, LIST_CLOSING, LIST_INDENTATION, entry);
    if (end >= 0) return { start: list, end: end + 1 };
  }
  const end = findAtLineStart(bytes, CLOSING, ENTRY_INDENTATION, entry);
  return end < 0 ? undefined : { start: entry, end: end + 1 };
}

/** Finds the next such byte that begins a line with so many spaces before it. Texts never hold a line feed. */
export function findAtLineStart(bytes: Buffer, wanted: number, indentation: number, from: number): number {
  for (let found = bytes.indexOf(wanted, from); found >= 0; found = bytes.indexOf(wanted, found + 1)) {
    let before = found - 1;
    while (bytes[before] === SPACE) before -= 1;
    if (bytes[before] === LINE_FEED && found - before === indentation + 1) return found;
  }
  return -1;
}

/** Most records are plain English, and a text of one byte a character takes half the memory. */
function textOf(bytes: Buffer, start: number, end: number): string {
  const part = bytes.subarray(start, end);
  return isAscii(part) ? part.toString("latin1") : utf8Text(part);
}
