import type { SlicedWork } from "../model/sliced-work";
import { findShared, newPrefix, replaceShared, restoreShared } from "./shared-objects";

/**
 * The format in which large values are sent as bytes. Typed arrays are sent as they are in memory. Long lists of
 * records are split into many small JSON texts, so that reading them never blocks the page for long.
 * Layout: the outline as JSON, then the objects that several records share, then the contents of the parts in the
 * outline's order. Four bytes before each piece contain its length. The reader can begin before everything is packed.
 */
interface Outline {
  value: unknown;
  /** Objects that several records share are sent once. After unpacking, the records share one object again. */
  shared: { name: string; contents: number };
  parts: PartPlace[];
}

interface PartPlace {
  /** The path from the outline to the part. The outline has an empty list there. */
  path: Path;
  kind: PartKind;
  contents: number;
  /** The length of a typed array whose numbers are all equal: only the first one is sent. */
  repeats?: number;
}

type PartKind = keyof typeof TYPED_ARRAYS | "records";
type Path = (string | number)[];
export type Bytes = Uint8Array<ArrayBuffer>;
type Owner = Record<string | number, unknown>;

type TypedArray = InstanceType<(typeof TYPED_ARRAYS)[keyof typeof TYPED_ARRAYS]>;

interface Part {
  path: Path;
  value: unknown[] | ArrayBufferView;
  repeats?: number;
}

/** Yields the number of bytes it needs next, and receives them. */
type Unpacking = Generator<number, unknown, ArrayBuffer>;

export interface PackedValue {
  /** The pieces in the order in which they are sent. */
  pieces: Bytes[];
  bytes: number;
  /** Whether the value can be sent as plain JSON instead. */
  isPlain: boolean;
}

const TYPED_ARRAYS = { Uint8Array, Int16Array, Int32Array };

const LONG_LIST_LENGTH = 500;
const RECORDS_IN_A_TEXT = 100;
const LENGTH_BYTES = 4;

export function packValue(value: unknown): PackedValue {
  const pieces = [...packInPieces(value)];
  const bytes = pieces.reduce((sum, piece) => sum + piece.length, 0);
  return { pieces, bytes, isPlain: isPlainJson(pieces) };
}

/** Whether the value has no parts. There are then only two pieces: the outline and its length. */
export const isPlainJson = (pieces: readonly Bytes[]) => pieces.length === 2;

/**
 * Packs a value piece by piece. Long lists of records are only read when their piece is needed, so the value must not
 * change until then.
 */
export function* packInPieces(value: unknown): Generator<Bytes> {
  const encoder = new TextEncoder();
  const parts: Part[] = [];
  const outlineValue = takeOutParts(value, (path, part) => {
    parts.push({ path, ...withoutRepeats(part) });
  });
  const shared = findShared(parts.map((part) => part.value).filter(Array.isArray));
  const name = newPrefix();
  const outline: Outline = {
    value: outlineValue,
    shared: { name, contents: textsFor(shared) },
    parts: parts.map(({ path, value, repeats }) => ({ path, ...formOf(value), repeats })),
  };
  yield* withLength(encoder.encode(JSON.stringify(outline)));
  for (const content of recordTexts(shared, encoder)) yield* withLength(content);
  const withNames = replaceShared(shared, name);
  for (const { value } of parts) {
    if (ArrayBuffer.isView(value)) yield* withLength(bytesOf(value));
    else for (const content of recordTexts(value, encoder, withNames)) yield* withLength(content);
  }
}

function* withLength(content: Bytes): Generator<Bytes> {
  yield new Uint8Array(Uint32Array.of(content.length).buffer);
  yield content;
}

/** Unpacks the pieces of a packed value. */
export function* unpackPieces(pieces: readonly Uint8Array[]): SlicedWork<unknown> {
  const work = unpackValue();
  let step = work.next();
  for (const piece of pieces) {
    // A copy, because the piece may be a view into a larger buffer.
    step = work.next(new Uint8Array(piece).buffer);
    yield;
  }
  return step.value;
}

/** Unpacks a value from the bytes it asks for. Between its requests, the caller can do other work. */
export function* unpackValue(): Unpacking {
  const decoder = new TextDecoder();
  const outline: Outline = JSON.parse(decoder.decode(yield* nextContent()));
  const nextRecords = function* () {
    return JSON.parse(decoder.decode(yield* nextContent())) as unknown[];
  };
  const { name, contents: sharedContents } = outline.shared;
  const shared: unknown[] = [];
  for (let content = 0; content < sharedContents; content += 1) shared.push(...(yield* nextRecords()));
  for (const { path, kind, contents, repeats } of outline.parts) {
    const owner = path.slice(0, -1).reduce((value, key) => value[key] as Owner, outline as unknown as Owner);
    const key = path.at(-1)!;
    if (kind !== "records") {
      const numbers = new TYPED_ARRAYS[kind](yield* nextContent());
      owner[key] = repeats === undefined ? numbers : new TYPED_ARRAYS[kind](repeats).fill(numbers[0]!);
    } else {
      for (let content = 0; content < contents; content += 1) {
        const records = yield* nextRecords();
        if (shared.length > 0) restoreShared(records, shared, name);
        (owner[key] as unknown[]).push(...records);
      }
    }
  }
  return outline.value;
}

function* nextContent(): Generator<number, ArrayBuffer, ArrayBuffer> {
  const [length = 0] = new Uint32Array(yield LENGTH_BYTES);
  return yield length;
}

/**
 * Replaces each part of the value with an empty list and passes the part to `take`. Parts are typed arrays, and long
 * lists of records without any part inside. Returns the new value.
 */
function takeOutParts(value: unknown, take: (path: Path, part: Part["value"]) => void): unknown {
  /** Lists without parts. The set saves searching a list again if several records share it. */
  const listsWithout = new Set<unknown>();
  const holdsParts = (value: unknown): boolean => {
    if (typeof value !== "object" || value === null) return false;
    if (ArrayBuffer.isView(value)) return true;
    if (!Array.isArray(value)) return !("toJSON" in value) && Object.values(value).some(holdsParts);
    if (listsWithout.has(value)) return false;
    if (isLongRecordList(value) || value.some(holdsParts)) return true;
    listsWithout.add(value);
    return false;
  };
  const takeFrom = (value: unknown, path: Path): unknown => {
    if (!holdsParts(value)) return value;
    const isWholePart = ArrayBuffer.isView(value) || (isLongRecordList(value) && !value.some(holdsParts));
    if (isWholePart) {
      take(path, value);
      return [];
    }
    const entries = Object.entries(value as Owner);
    const kept = entries.map(([key, entry]) => [key, takeFrom(entry, [...path, key])] as const);
    return Array.isArray(value) ? kept.map(([, entry]) => entry) : Object.fromEntries(kept);
  };
  return takeFrom(value, ["value"]);
}

const isLongRecordList = (value: unknown): value is unknown[] =>
  Array.isArray(value) && value.length >= LONG_LIST_LENGTH && typeof value[0] === "object";

/** Large maps have long lists of equal numbers. For example, all region numbers are 0 on a map without regions. */
function withoutRepeats(value: Part["value"]): Omit<Part, "path"> {
  if (Array.isArray(value)) return { value };
  const numbers = value as TypedArray;
  const { length } = numbers;
  let same = 1;
  while (same < length && numbers[same] === numbers[0]) same += 1;
  return length > 1 && same === length ? { value: numbers.slice(0, 1), repeats: length } : { value };
}

function formOf(value: unknown[] | ArrayBufferView): Pick<PartPlace, "kind" | "contents"> {
  if (Array.isArray(value)) {
    return { kind: "records", contents: textsFor(value) };
  }
  const kinds = Object.keys(TYPED_ARRAYS) as (keyof typeof TYPED_ARRAYS)[];
  const kind = kinds.find((name) => value instanceof TYPED_ARRAYS[name]);
  if (!kind) throw new TypeError("Arrays of this type can't be packed.");
  return { kind, contents: 1 };
}

const bytesOf = ({ buffer, byteOffset, byteLength }: ArrayBufferView): Bytes =>
  new Uint8Array(buffer as ArrayBuffer, byteOffset, byteLength);

const textsFor = (records: readonly unknown[]) => Math.ceil(records.length / RECORDS_IN_A_TEXT);

function* recordTexts(
  records: readonly unknown[],
  encoder: TextEncoder,
  formOfRecord = (record: unknown) => record,
): Generator<Bytes> {
  for (let start = 0; start < records.length; start += RECORDS_IN_A_TEXT) {
    const together = records.slice(start, start + RECORDS_IN_A_TEXT);
    yield encoder.encode(JSON.stringify(together.map(formOfRecord)));
  }
}
