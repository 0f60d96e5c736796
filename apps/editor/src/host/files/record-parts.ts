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
/** Longer lists are rarely equal as a whole, but their entries often are. */
const LONGEST_PART_BYTES = 64 * 1024;

interface Part {
  value: unknown;
  /** The last record that used this part. */
  record: number;
}

/**
 * Parses records and shares equal parts between them, such as the frames of animations with the same layout, or the
 * tiles of tilesets with the same ground. Without this cache, copies would take most of the time and memory of a
 * large project.
 *
 * Within one record, every list and entry stays a separate object, so that it can be found by identity.
 */
export class RecordParts {
  readonly #known = new KnownBytes<Part>();
  readonly #placeholder = randomUUID();
  #record = 0;

  /** Parses one record's text from a file of records. Throws a `SyntaxError` for any other format. */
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

  /**
   * Puts the parts into the record, in order. Each part is either one of the record's lists or an entry of such a
   * list.
   */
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

/** Rejects a duplicate key. The file is then parsed as a whole, and the error names the key's line. */
function parsePart(text: string) {
  if (findSecondKey(text)) throw new SyntaxError("A record has a duplicate key.");
  return JSON.parse(text);
}

interface Place {
  start: number;
  end: number;
}

/** Finds the next part: a list of records, or the next entry of a list that is too long to be one part. */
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

/**
 * Finds the next `wanted` byte at the start of a line with this indentation. Strings in JSON never contain a line
 * feed.
 */
export function findAtLineStart(bytes: Buffer, wanted: number, indentation: number, from: number): number {
  for (let found = bytes.indexOf(wanted, from); found >= 0; found = bytes.indexOf(wanted, found + 1)) {
    let before = found - 1;
    while (bytes[before] === SPACE) before -= 1;
    if (bytes[before] === LINE_FEED && found - before === indentation + 1) return found;
  }
  return -1;
}

/** Most records are plain ASCII, and a Latin-1 string takes half the memory. */
function textOf(bytes: Buffer, start: number, end: number): string {
  const part = bytes.subarray(start, end);
  return isAscii(part) ? part.toString("latin1") : utf8Text(part);
}
