const LINE_FEED = 0x0a;
const SPACE = 0x20;
const COMMA = 0x2c;
const MINUS = 0x2d;
const ZERO = 0x30;
const TRUE_START = 0x74;
const FALSE_START = 0x66;
const TRUE_LENGTH = 4;
const FALSE_LENGTH = 5;

const SEGMENT_LENGTH = 65_536;
const MOST_DIGITS = 9;

/** Collects a list of whole numbers, or of truth values, from lines that hold one entry each. */
export class CellListReader {
  readonly #segments = [new Int32Array(SEGMENT_LENGTH)];
  #length = 0;
  #holdsTruthValues = false;
  #isComplete = false;

  get length(): number {
    return this.#length;
  }

  /** True after an entry without a comma, which only the last one may be. */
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

  /** Reads whole lines; answers the end, or the start of the first line that does not go on with the list. */
  read(lines: Uint8Array, start: number, end: number): number {
    let position = start;
    while (position < end && !this.#isComplete) {
      const lineStart = position;
      let byte = lines[position]!;
      while (byte === SPACE) byte = lines[++position]!;
      let value = 0;
      const isTruthValue = byte === TRUE_START || byte === FALSE_START;
      if (isTruthValue !== this.#holdsTruthValues) {
        if (this.#length > 0) return lineStart;
        this.#holdsTruthValues = isTruthValue;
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
        if (digits === 0 || digits > MOST_DIGITS) return lineStart;
        if (isNegative) value = -value;
      }
      const isLast = lines[position] !== COMMA;
      if (!isLast) position += 1;
      if (lines[position] !== LINE_FEED) return lineStart;
      position += 1;
      this.#isComplete = isLast;
      this.#add(value);
    }
    return position;
  }

  toList(): number[] | boolean[] {
    return this.#holdsTruthValues
      ? truthValuesOf(this.#segments, this.#length)
      : numbersOf(this.#segments, this.#length);
  }

  #add(value: number): void {
    const offset = this.#length % SEGMENT_LENGTH;
    const number = (this.#length - offset) / SEGMENT_LENGTH;
    if (number === this.#segments.length) this.#segments.push(new Int32Array(SEGMENT_LENGTH));
    this.#segments[number]![offset] = value;
    this.#length += 1;
  }
}

function isDigit(byte: number): boolean {
  return byte >= ZERO && byte <= ZERO + 9;
}

// Two functions, because one loop that stores both kinds of value is several times slower.

function numbersOf(segments: readonly Int32Array[], length: number): number[] {
  const list = new Array<number>(length);
  for (let index = 0, number = 0; index < length; number += 1) {
    const segment = segments[number]!;
    const end = Math.min(SEGMENT_LENGTH, length - index);
    for (let offset = 0; offset < end; offset += 1) list[index++] = segment[offset]!;
  }
  return list;
}

function truthValuesOf(segments: readonly Int32Array[], length: number): boolean[] {
  const list = new Array<boolean>(length);
  for (let index = 0, number = 0; index < length; number += 1) {
    const segment = segments[number]!;
    const end = Math.min(SEGMENT_LENGTH, length - index);
    for (let offset = 0; offset < end; offset += 1) list[index++] = segment[offset] === 1;
  }
  return list;
}
