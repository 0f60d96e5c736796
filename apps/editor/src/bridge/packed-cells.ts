import {
  arePackedBooleans,
  arePackedNumbers,
  type PackedBooleans,
  type PackedCells,
  type PackedNumbers,
} from "@halvane/shared/model/cell-lists";
import { runSync, type SlicedWork } from "@halvane/shared/model/sliced-work";
import { replaceParts } from "./replace-parts";

type List = readonly unknown[];

/** Shorter lists aren't packed. */
const LONG_LIST_LENGTH = 10_000;
const CELLS_IN_ONE_STEP = 500_000;

export function isLongList(value: unknown): value is unknown[] {
  return Array.isArray(value) && value.length >= LONG_LIST_LENGTH && typeof value[0] !== "object";
}

export function arePackedCells(value: unknown): value is PackedCells {
  return arePackedNumbers(value) || arePackedBooleans(value);
}

/** Returns the value with its long lists of cells packed. Everything else is shared with the original. */
export function packLists(value: unknown): SlicedWork<unknown> {
  return convertLists(value, isLongList, function* (list) {
    return (yield* packCells(list)) ?? list;
  });
}

/** Returns the value with its packed cells unpacked to lists. Everything else is shared with the original. */
export function unpackLists(value: unknown): SlicedWork<unknown> {
  return convertLists(value, arePackedCells, unpackCells);
}

/** Returns the value with its packed cells replaced by names, which serve as placeholders. */
export function nameCells(value: unknown, nameOf: (cells: PackedCells) => string): unknown {
  return replaceParts(value, arePackedCells, (part) => nameOf(part as PackedCells));
}

/** Replaces the placeholders from `nameCells` with lists. */
export function placeCells(value: unknown, lists: ReadonlyMap<unknown, unknown>): unknown {
  return replaceParts(
    value,
    (part) => lists.has(part),
    (name) => lists.get(name),
  );
}

/** Packs a list into a typed array. Returns undefined unless all entries are booleans, or all are 32-bit integers. */
export function* packCells(list: List): SlicedWork<PackedCells | undefined> {
  return typeof list[0] === "boolean" ? yield* packBooleans(list) : yield* packNumbers(list);
}

/** Returns packed cells with some of them replaced, or a list if the new ones can't be packed with the others. */
export function withCells(
  cells: PackedCells,
  places: readonly number[],
  entries: List,
): PackedCells | unknown[] {
  const areBooleans = arePackedBooleans(cells);
  const changed = cells.slice();
  const fit = places.every((place, index) => {
    const entry = entries[index];
    changed[place] = Number(entry);
    return typeof entry === (areBooleans ? "boolean" : "number") && changed[place] === Number(entry);
  });
  if (fit) return changed;
  const list: unknown[] = runSync(unpackCells(cells));
  places.forEach((place, index) => {
    list[place] = entries[index];
  });
  return list;
}

function* packNumbers(list: List): SlicedWork<PackedNumbers | undefined> {
  let widest = 0;
  for (let start = 0; start < list.length; start += CELLS_IN_ONE_STEP) {
    const end = Math.min(list.length, start + CELLS_IN_ONE_STEP);
    for (let index = start; index < end; index += 1) {
      const entry = list[index] as number;
      if ((entry | 0) !== entry) return undefined;
      // Maps negative numbers to positive ones that need as many bits.
      widest |= entry ^ (entry >> 31);
    }
    yield;
  }
  const numbers = widest < 2 ** 15 ? new Int16Array(list.length) : new Int32Array(list.length);
  for (let start = 0; start < list.length; start += CELLS_IN_ONE_STEP) {
    const end = Math.min(list.length, start + CELLS_IN_ONE_STEP);
    for (let index = start; index < end; index += 1) numbers[index] = list[index] as number;
    yield;
  }
  return numbers;
}

function* packBooleans(list: List): SlicedWork<PackedBooleans | undefined> {
  const packed = new Uint8Array(list.length);
  for (let start = 0; start < list.length; start += CELLS_IN_ONE_STEP) {
    const end = Math.min(list.length, start + CELLS_IN_ONE_STEP);
    for (let index = start; index < end; index += 1) {
      const entry = list[index];
      if (typeof entry !== "boolean") return undefined;
      packed[index] = entry ? 1 : 0;
    }
    yield;
  }
  return packed;
}

export function unpackCells(cells: PackedCells): SlicedWork<unknown[]> {
  return arePackedBooleans(cells) ? unpackBooleans(cells) : unpackNumbers(cells);
}

// Numbers and booleans have separate functions, because one loop that stores both is several times slower. Both yield
// before the loop, because allocating a list for millions of cells takes as long as a whole step.

function* unpackNumbers(numbers: PackedNumbers): SlicedWork<number[]> {
  const list = new Array<number>(numbers.length);
  yield;
  for (let start = 0; start < list.length; start += CELLS_IN_ONE_STEP) {
    const end = Math.min(list.length, start + CELLS_IN_ONE_STEP);
    for (let index = start; index < end; index += 1) list[index] = numbers[index]!;
    yield;
  }
  return list;
}

function* unpackBooleans(packed: PackedBooleans): SlicedWork<boolean[]> {
  const list = new Array<boolean>(packed.length);
  yield;
  for (let start = 0; start < list.length; start += CELLS_IN_ONE_STEP) {
    const end = Math.min(list.length, start + CELLS_IN_ONE_STEP);
    for (let index = start; index < end; index += 1) list[index] = packed[index] !== 0;
    yield;
  }
  return list;
}

function* convertLists<Wanted>(
  value: unknown,
  isWanted: (part: unknown) => part is Wanted,
  convert: (list: Wanted) => SlicedWork<unknown>,
): SlicedWork<unknown> {
  const converted = new Map<unknown, unknown>();
  replaceParts(value, isWanted, (list) => {
    converted.set(list, list);
    return list;
  });
  for (const list of converted.keys()) converted.set(list, yield* convert(list as Wanted));
  return replaceParts(value, isWanted, (list) => converted.get(list));
}
