/**
 * A large value as bytes. Long lists lie behind the text of the rest: numbers and truth values as they are in
 * memory, records in texts of their own. So nothing holds the page up for long when it reads them.
 *
 * Layout: the length of the outline, the outline as JSON, then the lists; each part is filled up to four bytes.
 */
interface Outline {
  value: unknown;
  lists: PackedList[];
}

interface PackedList {
  /** The keys that lead from the outline to the list, which is empty there. */
  path: Path;
  kind: "numbers" | "truth values" | "records";
  bytes: number;
}

type Path = (string | number)[];
type Bytes = Uint8Array<ArrayBuffer>;
type Owner = Record<string | number, unknown>;

interface Part {
  path: Path;
  kind: PackedList["kind"];
  content: Bytes;
}

const LONG_LIST_LENGTH = 500;
const RECORDS_IN_A_TEXT = 100;
const CELLS_IN_ONE_GO = 500_000;
const ALIGNMENT = 4;

/** Answers the pieces that make up the bytes, one behind the other. */
export function packValue(value: unknown): Bytes[] {
  const encoder = new TextEncoder();
  const parts: Part[] = [];
  const add = (path: Path, kind: Part["kind"], content: Bytes) => parts.push({ path, kind, content });
  const outline: Outline = {
    value: takeOutLists(value, ["value"], (path, list) => {
      const numbers = packNumbers(list);
      if (numbers) return add(path, "numbers", numbers);
      const truthValues = packTruthValues(list);
      if (truthValues) return add(path, "truth values", truthValues);
      for (let start = 0; start < list.length; start += RECORDS_IN_A_TEXT) {
        const text = JSON.stringify(list.slice(start, start + RECORDS_IN_A_TEXT));
        add(path, "records", encoder.encode(text));
      }
    }),
    lists: parts.map(({ path, kind, content }) => ({ path, kind, bytes: content.length })),
  };
  const text = encoder.encode(JSON.stringify(outline));
  const length = new Uint8Array(Uint32Array.of(text.length).buffer);
  return [length, ...[text, ...parts.map((part) => part.content)].flatMap(aligned)];
}

export function byteLength(pieces: readonly Uint8Array[]): number {
  return pieces.reduce((sum, piece) => sum + piece.length, 0);
}

/** Stops after each small piece of work, so that the caller can let others run; returns the value. */
export function* unpackValue(packed: ArrayBuffer): Generator<void, unknown> {
  const decoder = new TextDecoder();
  let position = ALIGNMENT;
  const take = (length: number) => {
    const content = new Uint8Array(packed, position, length);
    position += length + fillLength(length);
    return content;
  };
  const outline: Outline = JSON.parse(decoder.decode(take(new Uint32Array(packed, 0, 1)[0]!)));
  for (const { path, kind, bytes } of outline.lists) {
    yield;
    const content = take(bytes);
    const owner = path.slice(0, -1).reduce((value, key) => value[key] as Owner, outline as unknown as Owner);
    const key = path.at(-1)!;
    if (kind === "records") (owner[key] as unknown[]).push(...JSON.parse(decoder.decode(content)));
    else if (kind === "numbers") {
      owner[key] = yield* unpackNumbers(new Int32Array(packed, content.byteOffset, bytes / ALIGNMENT));
    } else owner[key] = yield* unpackTruthValues(content);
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

function aligned(content: Bytes): Bytes[] {
  return [content, new Uint8Array(fillLength(content.length))];
}

function fillLength(length: number): number {
  return (ALIGNMENT - (length % ALIGNMENT)) % ALIGNMENT;
}

function packNumbers(list: readonly unknown[]): Bytes | undefined {
  if (typeof list[0] !== "number") return undefined;
  const numbers = new Int32Array(list.length);
  for (let index = 0; index < list.length; index += 1) {
    numbers[index] = list[index] as number;
    if (numbers[index] !== list[index]) return undefined;
  }
  return new Uint8Array(numbers.buffer);
}

function packTruthValues(list: readonly unknown[]): Bytes | undefined {
  if (typeof list[0] !== "boolean") return undefined;
  const bytes = new Uint8Array(list.length);
  for (let index = 0; index < list.length; index += 1) {
    if (typeof list[index] !== "boolean") return undefined;
    bytes[index] = list[index] === true ? 1 : 0;
  }
  return bytes;
}

// Two functions, because one loop that stores both kinds of value is several times slower.

function* unpackNumbers(numbers: Int32Array): Generator<void, number[]> {
  const list = new Array<number>(numbers.length).fill(0);
  for (let start = 0; start < numbers.length; start += CELLS_IN_ONE_GO) {
    const end = Math.min(start + CELLS_IN_ONE_GO, numbers.length);
    for (let index = start; index < end; index += 1) list[index] = numbers[index]!;
    yield;
  }
  return list;
}

function* unpackTruthValues(bytes: Bytes): Generator<void, boolean[]> {
  const list = new Array<boolean>(bytes.length).fill(false);
  for (let start = 0; start < bytes.length; start += CELLS_IN_ONE_GO) {
    const end = Math.min(start + CELLS_IN_ONE_GO, bytes.length);
    for (let index = start; index < end; index += 1) list[index] = bytes[index] === 1;
    yield;
  }
  return list;
}
