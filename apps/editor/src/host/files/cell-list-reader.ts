import type { PackedCells, PackedNumbers } from "@halvane/shared/model/cell-lists";

const LINE_FEED = 0x0a;
const SPACE = 0x20;
const FOUR_SPACES = 0x20202020;
const COMMA = 0x2c;
const MINUS = 0x2d;
const ZERO = 0x30;
const TRUE_START = 0x74;
const FALSE_START = 0x66;
const TRUE_LENGTH = 4;
const FALSE_LENGTH = 5;

const MOST_DIGITS = 9;
const SHORTEST_LINE_BYTES = 2;
const FIRST_CAPACITY = 250_000;
/** A list that uses less of its buffer is copied into a smaller one. */
const SMALLEST_USED_SHARE = 0.8;

/** Parses a list of integers or booleans from lines with one entry each. */
export class CellListReader {
  /** A buffer for the entries, with space for more. Booleans are stored as 0 and 1. */
  #entries: PackedNumbers = new Int16Array(FIRST_CAPACITY);
  #length = 0;
  #holdsTruthValues = false;
  #isComplete = false;

  get length(): number {
    return this.#length;
  }

  /** Whether the last entry was read: the only one without a comma. */
  get isComplete(): boolean {
    return this.#isComplete;
  }

  restart(): void {
    this.#length = 0;
    this.#holdsTruthValues = false;
    this.#isComplete = false;
  }

  static canStart(lines: Uint8Array, lineStart: number): boolean {
    let position = lineStart;
    while (lines[position] === SPACE) position += 1;
    const byte = lines[position]!;
    return byte === MINUS || byte === TRUE_START || byte === FALSE_START || isDigit(byte);
  }

  /** Reads whole lines. Returns the end, or the start of the first line that isn't part of the list. */
  read(lines: Uint8Array, start: number, end: number): number {
    const words = new DataView(lines.buffer, lines.byteOffset);
    this.#makeRoomFor((end - start) / SHORTEST_LINE_BYTES);
    // The loop only uses local variables: fields take twice as long.
    let entries = this.#entries;
    let length = this.#length;
    let holdsTruthValues = this.#holdsTruthValues;
    let isComplete = this.#isComplete;
    let position = start;
    let lineStart = start;
    while (position < end && !isComplete) {
      lineStart = position;
      while (position + 4 <= end && words.getInt32(position) === FOUR_SPACES) position += 4;
      let byte = lines[position]!;
      while (byte === SPACE) byte = lines[++position]!;
      let value = 0;
      const isTruthValue = byte === TRUE_START || byte === FALSE_START;
      if (isTruthValue !== holdsTruthValues) {
        if (length > 0) break;
        holdsTruthValues = isTruthValue;
      }
      if (isTruthValue) {
        value = byte === TRUE_START ? 1 : 0;
        position += byte === TRUE_START ? TRUE_LENGTH : FALSE_LENGTH;
      } else {
        const isNegative = byte === MINUS;
        if (isNegative) byte = lines[++position]!;
        const digitsStart = position;
        while (byte >= ZERO && byte <= ZERO + 9) {
          value = value * 10 + byte - ZERO;
          byte = lines[++position]!;
        }
        const digits = position - digitsStart;
        if (digits === 0 || digits > MOST_DIGITS) break;
        if (isNegative) value = -value;
      }
      const isLast = lines[position] !== COMMA;
      if (!isLast) position += 1;
      if (lines[position] !== LINE_FEED) break;
      position += 1;
      lineStart = position;
      isComplete = isLast;
      entries[length] = value;
      if (entries[length] !== value) {
        entries = this.#entries = new Int32Array(entries);
        entries[length] = value;
      }
      length += 1;
    }
    this.#length = length;
    this.#holdsTruthValues = holdsTruthValues;
    this.#isComplete = isComplete;
    return lineStart;
  }

  packed(): PackedCells {
    const entries = this.#entries.subarray(0, this.#length);
    if (this.#holdsTruthValues) return new Uint8Array(entries);
    if (this.#length < this.#entries.length * SMALLEST_USED_SHARE) return entries.slice();
    // The next list in the file usually has the same length.
    this.#entries = new Int16Array(this.#entries.length);
    return entries;
  }

  toList(): (number | boolean)[] {
    const entries = [...this.#entries.subarray(0, this.#length)];
    return this.#holdsTruthValues ? entries.map(Boolean) : entries;
  }

  #makeRoomFor(more: number): void {
    const needed = this.#length + Math.ceil(more);
    if (needed <= this.#entries.length) return;
    const Entries = this.#entries instanceof Int16Array ? Int16Array : Int32Array;
    const larger = new Entries(Math.max(needed, this.#entries.length * 2));
    larger.set(this.#entries.subarray(0, this.#length));
    this.#entries = larger;
  }
}

function isDigit(byte: number): boolean {
  return byte >= ZERO && byte <= ZERO + 9;
}
