import type { SlicedWork } from "../model/sliced-work";
import { findShared, nameShared, newName, placeShared } from "./shared-objects";

/**
 * A large value as bytes. Typed arrays lie behind the text of the rest as they are in memory, long lists of
 * records in texts of their own. So nothing holds the page up for long when it reads them.
 *
 * Layout: the outline as JSON, then the objects that several records share, then the contents of the parts in its
 * order, each of these behind its length in four bytes. So whoever reads can begin before all is packed.
 */
interface Outline {
  value: unknown;
  /** Shared objects are carried once, and are one object again for whoever reads. */
  shared: { name: string; contents: number };
  parts: PartPlace[];
}

interface PartPlace {
  /** The keys that lead from the outline to the part, which is an empty list there. */
  path: Path;
  kind: PartKind;
  contents: number;
  /** The length of a typed array in which all numbers are the same: only the first of them is carried. */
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

/** Asks for a number of bytes, which it gets in their order. */
type Unpacking = Generator<number, unknown, ArrayBuffer>;

export interface PackedValue {
  /** One behind the other. */
  pieces: Bytes[];
  bytes: number;
  /** True when JSON carries the value as well. */
  isPlain: boolean;
}

const TYPED_ARRAYS = { Uint8Array, Int16Array, Int32Array };

const LONG_LIST_LENGTH = 500;
const RECORDS_IN_A_TEXT = 100;
const LENGTH_BYTES = 4;

export function packValue(value: unknown): PackedValue {
  const pieces = [...packInPieces(value)];
  const bytes = pieces.reduce((sum, piece) => sum + piece.length, 0);
  return { pieces, bytes, isPlain: isWholePlain(pieces) };
}

/** The outline and its length are all there is. */
export const isWholePlain = (pieces: readonly Bytes[]) => pieces.length === 2;

/** Reads the long lists of records only when their turn comes: the value must not change until then. */
export function* packInPieces(value: unknown): Generator<Bytes> {
  const encoder = new TextEncoder();
  const parts: Part[] = [];
  const outlineValue = takeOutParts(value, (path, part) => {
    parts.push({ path, ...withoutRepeats(part) });
  });
  const shared = findShared(parts.map((part) => part.value).filter(Array.isArray));
  const name = newName();
  const outline: Outline = {
    value: outlineValue,
    shared: { name, contents: textsFor(shared) },
    parts: parts.map(({ path, value, repeats }) => ({ path, ...formOf(value), repeats })),
  };
  yield* withLength(encoder.encode(JSON.stringify(outline)));
  for (const content of recordTexts(shared, encoder)) yield* withLength(content);
  const withNames = nameShared(shared, name);
  for (const { value } of parts) {
    if (ArrayBuffer.isView(value)) yield* withLength(bytesOf(value));
    else for (const content of recordTexts(value, encoder, withNames)) yield* withLength(content);
  }
}

function* withLength(content: Bytes): Generator<Bytes> {
  yield new Uint8Array(Uint32Array.of(content.length).buffer);
  yield content;
}

/** Reads a packed value whose pieces have come as they were. */
export function* unpackPieces(pieces: readonly Uint8Array[]): SlicedWork<unknown> {
  const work = unpackValue();
  let step = work.next();
  for (const piece of pieces) {
    // A piece may lie anywhere in its memory; the copy has its own.
    step = work.next(new Uint8Array(piece).buffer);
    yield;
  }
  return step.value;
}

/** Returns the value. Between its requests the caller can let others run. */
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
        if (shared.length > 0) placeShared(records, shared, name);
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
 * Hands over every typed array and every long list of records that holds neither, and answers the value with
 * empty lists in their places.
 */
function takeOutParts(value: unknown, take: (path: Path, part: Part["value"]) => void): unknown {
  /** Lists that several records hold are looked through once. */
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

/** Large maps have whole lists of nothing, such as regions that nobody painted. */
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
  if (!kind) throw new TypeError("Messages can't carry arrays of this type.");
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
