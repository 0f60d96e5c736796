/**
 * The text of a project's JSON files: two-space indentation and a final line feed, exactly as
 * `JSON.stringify` writes it.
 *
 * The cell lists of a large map make hundreds of megabytes. They are written number by number into one
 * small buffer, which is many times faster than a text of that size and never holds up the host for long.
 * Each piece must be used before the next one is asked for.
 */
export function* jsonText(value: unknown): Generator<string | Uint8Array> {
  yield* valueText(value, 0);
  yield "\n";
}

const INDENTATION = "  ";
const LONG_LIST_LENGTH = 10_000;
const BUFFER_BYTES = 1024 * 1024;
const LONGEST_ENTRY_BYTES = 16;
const LARGEST_NUMBER = 2 ** 31 - 1;
const TRUE_TEXT = Buffer.from("true");
const FALSE_TEXT = Buffer.from("false");

function* valueText(value: unknown, depth: number): Generator<string | Uint8Array> {
  if (!holdsLongList(value) || (isLongList(value) && !holdsOnlyCells(value))) {
    yield plainText(value, depth);
    return;
  }
  const indentation = INDENTATION.repeat(depth);
  if (isLongList(value)) {
    yield "[";
    yield* cellLines(value as (number | boolean)[], indentation + INDENTATION);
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

function holdsLongList(value: unknown): boolean {
  if (typeof value !== "object" || value === null) return false;
  return isLongList(value) || Object.values(value).some(holdsLongList);
}

function isLongList(value: unknown): value is unknown[] {
  return Array.isArray(value) && value.length >= LONG_LIST_LENGTH && typeof value[0] !== "object";
}

function holdsOnlyCells(list: readonly unknown[]): boolean {
  for (const entry of list) {
    if (typeof entry === "boolean") continue;
    if (!Number.isInteger(entry) || Math.abs(entry as number) > LARGEST_NUMBER) return false;
  }
  return true;
}

function* cellLines(cells: readonly (number | boolean)[], indentation: string): Generator<Uint8Array> {
  const buffer = Buffer.alloc(BUFFER_BYTES);
  const lineStart = Buffer.from(`\n${indentation}`);
  const fullAt = BUFFER_BYTES - lineStart.length - LONGEST_ENTRY_BYTES;
  let length = 0;
  for (let index = 0; index < cells.length; index += 1) {
    if (index > 0) buffer[length++] = 0x2c;
    if (length > fullAt) {
      yield buffer.subarray(0, length);
      length = 0;
    }
    length = writeBytes(buffer, length, lineStart);
    const cell = cells[index]!;
    length =
      typeof cell === "number"
        ? writeInteger(buffer, length, cell)
        : writeBytes(buffer, length, cell ? TRUE_TEXT : FALSE_TEXT);
  }
  yield buffer.subarray(0, length);
}

function writeInteger(buffer: Buffer, start: number, value: number): number {
  let position = start;
  let rest = value;
  if (rest < 0) {
    buffer[position++] = 0x2d;
    rest = -rest;
  }
  let digits = 1;
  for (let limit = 10; rest >= limit; limit *= 10) digits += 1;
  const end = position + digits;
  for (position = end; digits > 0; digits -= 1) {
    const tenth = (rest / 10) | 0;
    buffer[--position] = 0x30 + rest - tenth * 10;
    rest = tenth;
  }
  return end;
}

/** For a few bytes a loop is faster than a call of the buffer's own copy. */
function writeBytes(buffer: Buffer, start: number, bytes: Buffer): number {
  for (let offset = 0; offset < bytes.length; offset += 1) buffer[start + offset] = bytes[offset]!;
  return start + bytes.length;
}
