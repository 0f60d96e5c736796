/**
 * A large value as bytes. Long lists lie behind the text of the rest: numbers and truth values as they are in
 * memory, records in texts of their own. So nothing holds the page up for long when it reads them.
 *
 * Layout: the length of the outline in four bytes, the outline as JSON, then the lists in its order.
 */
interface Outline {
  value: unknown;
  lists: PackedList[];
}

interface PackedList {
  /** The keys that lead from the outline to the list, which is empty there. */
  path: Path;
  kind: ListKind;
  bytes: number;
}

type ListKind = keyof typeof NUMBER_LISTS | "truth values" | "records";
type Path = (string | number)[];
type Bytes = Uint8Array<ArrayBuffer>;
type Owner = Record<string | number, unknown>;

interface Part {
  path: Path;
  kind: ListKind;
  content: Bytes;
}

/** Asks for a number of bytes, which it gets in their order. */
type Unpacking<Result> = Generator<number, Result, ArrayBuffer>;

/** The smallest that can hold all numbers of a list is used. */
const NUMBER_LISTS = { int8: Int8Array, int16: Int16Array, int32: Int32Array };

const LONG_LIST_LENGTH = 500;
const RECORDS_IN_A_TEXT = 100;
const CELLS_IN_ONE_GO = 500_000;
const LENGTH_BYTES = 4;

/** Answers the pieces that make up the bytes, one behind the other. */
export function packValue(value: unknown): Bytes[] {
  const encoder = new TextEncoder();
  const parts: Part[] = [];
  const outline: Outline = {
    value: takeOutLists(value, ["value"], (path, list) => {
      const cells = packNumbers(list) ?? packTruthValues(list);
      if (cells) parts.push({ path, ...cells });
      for (let start = 0; start < list.length && !cells; start += RECORDS_IN_A_TEXT) {
        const text = JSON.stringify(list.slice(start, start + RECORDS_IN_A_TEXT));
        parts.push({ path, kind: "records", content: encoder.encode(text) });
      }
    }),
    lists: parts.map(({ path, kind, content }) => ({ path, kind, bytes: content.length })),
  };
  const text = encoder.encode(JSON.stringify(outline));
  const length = new Uint8Array(Uint32Array.of(text.length).buffer);
  return [length, text, ...parts.map((part) => part.content)];
}

export function byteLength(pieces: readonly Uint8Array[]): number {
  return pieces.reduce((sum, piece) => sum + piece.length, 0);
}

/** Returns the value. Between its requests the caller can let others run. */
export function* unpackValue(): Unpacking<unknown> {
  const decoder = new TextDecoder();
  const [outlineLength = 0] = new Uint32Array(yield LENGTH_BYTES);
  const outline: Outline = JSON.parse(decoder.decode(yield outlineLength));
  for (const { path, kind, bytes } of outline.lists) {
    const owner = path.slice(0, -1).reduce((value, key) => value[key] as Owner, outline as unknown as Owner);
    const key = path.at(-1)!;
    if (kind === "records") (owner[key] as unknown[]).push(...JSON.parse(decoder.decode(yield bytes)));
    else if (kind === "truth values") owner[key] = yield* unpackTruthValues(bytes);
    else owner[key] = yield* unpackNumbers(bytes, NUMBER_LISTS[kind]);
  }
  return outline.value;
}

/**
 * Hands over every long list that holds no other long one, and answers the value with those lists empty.
 * The path is changed on the way: there are too many values to make one for each.
 */
function takeOutLists(value: unknown, path: Path, take: (path: Path, list: unknown[]) => void): unknown {
  if (typeof value !== "object" || value === null || "toJSON" in value) return value;
  const isLong = Array.isArray(value) && value.length >= LONG_LIST_LENGTH;
  let copy: Owner | undefined;
  if (!Array.isArray(value) || typeof value[0] === "object") {
    for (const key of Object.keys(value)) {
      const entry = (value as Owner)[key];
      if (typeof entry !== "object") continue;
      path.push(key);
      const kept = takeOutLists(entry, path, take);
      path.pop();
      if (kept === entry) continue;
      copy ??= (Array.isArray(value) ? [...value] : Object.fromEntries(Object.entries(value))) as Owner;
      copy[key] = kept;
    }
  }
  if (copy || !isLong) return copy ?? value;
  take([...path], value);
  return [];
}

type PackedCells = Pick<Part, "kind" | "content">;

function packNumbers(list: readonly unknown[]): PackedCells | undefined {
  if (typeof list[0] !== "number") return undefined;
  let widest = 0;
  for (let index = 0; index < list.length; index += 1) {
    const entry = list[index] as number;
    if ((entry | 0) !== entry) return undefined;
    // Turns negative numbers into the positive ones that need as much room.
    widest |= entry ^ (entry >> 31);
  }
  const kind = widest < 2 ** 7 ? "int8" : widest < 2 ** 15 ? "int16" : "int32";
  const numbers = new NUMBER_LISTS[kind](list.length);
  // Many times faster than handing the list to the constructor.
  for (let index = 0; index < list.length; index += 1) numbers[index] = list[index] as number;
  return { kind, content: new Uint8Array(numbers.buffer) };
}

function packTruthValues(list: readonly unknown[]): PackedCells | undefined {
  if (typeof list[0] !== "boolean") return undefined;
  const content = new Uint8Array(list.length);
  for (let index = 0; index < list.length; index += 1) {
    if (typeof list[index] !== "boolean") return undefined;
    content[index] = list[index] === true ? 1 : 0;
  }
  return { kind: "truth values", content };
}

// Two functions, because one loop that stores both kinds of value is several times slower.

function* unpackNumbers(
  bytes: number,
  List: (typeof NUMBER_LISTS)[keyof typeof NUMBER_LISTS],
): Unpacking<number[]> {
  const size = List.BYTES_PER_ELEMENT;
  const numbers = new Array<number>(bytes / size);
  for (let first = 0; first < numbers.length; first += CELLS_IN_ONE_GO) {
    const cells = new List(yield Math.min(numbers.length - first, CELLS_IN_ONE_GO) * size);
    for (let index = 0; index < cells.length; index += 1) numbers[first + index] = cells[index]!;
  }
  return numbers;
}

function* unpackTruthValues(count: number): Unpacking<boolean[]> {
  const truthValues = new Array<boolean>(count);
  for (let first = 0; first < count; first += CELLS_IN_ONE_GO) {
    const cells = new Uint8Array(yield Math.min(count - first, CELLS_IN_ONE_GO));
    for (let index = 0; index < cells.length; index += 1) truthValues[first + index] = cells[index] === 1;
  }
  return truthValues;
}
