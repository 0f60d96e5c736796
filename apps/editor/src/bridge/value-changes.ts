import { differingRange } from "@halvane/shared/maps/copied-cells";
import { isRecord } from "@halvane/shared/model/is-record";
import type { SlicedWork } from "@halvane/shared/model/sliced-work";
import { arePackedCells, packLists, withCells } from "./packed-cells";

/**
 * The difference between two values (a diff), so that an edit of a large project can be sent instead of the project.
 * Values are plain data and never changed in place, so shared parts are recognized by identity. New lists of cells
 * are sent packed.
 */
export type ValueChange =
  | { value: unknown }
  | { fields: [key: string, change: ValueChange][]; removed: string[] }
  /** Single entries of a list of strings, numbers or booleans. */
  | { places: number[]; entries: unknown[] }
  | { list: ListPart[] };

type ListPart =
  /** `count` entries of the old list, starting at index `from`. */
  { from: number; count: number } | { from: number; change: ValueChange } | { added: unknown[] };

type Data = Record<string, unknown>;

/** With a larger share of changed entries, the whole list is sent. */
const LARGEST_CHANGED_SHARE = 1 / 64;
const ENTRIES_IN_ONE_STEP = 500_000;

/**
 * Returns the difference between two values; undefined if they are equal. A field with the value undefined counts as
 * missing.
 */
export function* describeChange(before: unknown, after: unknown): SlicedWork<ValueChange | undefined> {
  if (before === after) return undefined;
  if (Array.isArray(before) && Array.isArray(after)) return yield* describeList(before, after);
  if (isRecord(before) && isRecord(after)) return yield* describeFields(before, after);
  return { value: yield* packLists(after) };
}

export function applyChange(before: unknown, change: ValueChange): unknown {
  if ("value" in change) return change.value;
  if ("fields" in change) return applyFields(before as Data, change.fields, change.removed);
  const list = before as readonly unknown[];
  if ("list" in change) return change.list.flatMap((part) => entriesOf(list, part));
  const { places, entries } = change;
  const missing = places.find((place) => !(place in list));
  if (missing !== undefined) throw new RangeError(`The list has no entry ${missing}.`);
  if (arePackedCells(list)) return withCells(list, places, entries);
  const changed = list.slice();
  places.forEach((place, index) => {
    changed[place] = entries[index];
  });
  return changed;
}

function* describeFields(before: Data, after: Data): SlicedWork<ValueChange | undefined> {
  const fields: [string, ValueChange][] = [];
  for (const key of Object.keys(after)) {
    if (after[key] === undefined) continue;
    const change = yield* describeChange(hasValue(before, key) ? before[key] : undefined, after[key]);
    if (change) fields.push([key, change]);
  }
  const removed = Object.keys(before).filter((key) => hasValue(before, key) && !hasValue(after, key));
  return fields.length + removed.length === 0 ? undefined : { fields, removed };
}

function hasValue(data: Data, key: string): boolean {
  return Object.hasOwn(data, key) && data[key] !== undefined;
}

function applyFields(before: Data, fields: [string, ValueChange][], removed: string[]): Data {
  const changed = new Map(Object.entries(before));
  for (const key of removed) changed.delete(key);
  for (const [key, change] of fields) changed.set(key, applyChange(changed.get(key), change));
  // Unlike an assignment, this keeps "__proto__" an ordinary field.
  return Object.fromEntries(changed);
}

function describeList(before: unknown[], after: unknown[]): SlicedWork<ValueChange | undefined> {
  const holdsRecords = typeof (after[0] ?? before[0]) === "object";
  return holdsRecords ? describeRecords(before, after) : describeEntries(before, after);
}

function* describeEntries(before: unknown[], after: unknown[]): SlicedWork<ValueChange | undefined> {
  const most = before.length === after.length ? after.length * LARGEST_CHANGED_SHARE : -1;
  const places: number[] = [];
  const range = differingRange(before, after);
  for (let { start } = range; start < range.end && places.length <= most; start += ENTRIES_IN_ONE_STEP) {
    const end = Math.min(range.end, start + ENTRIES_IN_ONE_STEP);
    for (let index = start; index < end && places.length <= most; index += 1) {
      if (before[index] !== after[index]) places.push(index);
    }
    yield;
  }
  if (places.length > most) return { value: yield* packLists(after) };
  return places.length === 0 ? undefined : { places, entries: places.map((place) => after[place]) };
}

/** Compares lists of records, which are matched by identity, then by id, then by index. */
function* describeRecords(before: unknown[], after: unknown[]): SlicedWork<ValueChange | undefined> {
  const places = new Map<unknown, number>();
  before.forEach((record, place) => {
    places.set(record, place);
    if (isRecord(record) && record.id !== undefined) places.set(record.id, place);
  });
  const parts: ListPart[] = [];
  for (const [index, record] of after.entries()) {
    const from = places.get(record) ?? (isRecord(record) ? places.get(record.id) : undefined) ?? index;
    const change = yield* describeChange(before[from], record);
    addPart(parts, from, change);
  }
  const [first] = parts;
  const isSame = before.length === after.length && (!first || ("count" in first && first.from === 0));
  return isSame && parts.length <= 1 ? undefined : { list: parts };
}

function addPart(parts: ListPart[], from: number, change: ValueChange | undefined): void {
  const last = parts.at(-1);
  if (!change) {
    if (last && "count" in last && last.from + last.count === from) last.count += 1;
    else parts.push({ from, count: 1 });
  } else if (!("value" in change)) parts.push({ from, change });
  else if (last && "added" in last) last.added.push(change.value);
  else parts.push({ added: [change.value] });
}

function entriesOf(list: readonly unknown[], part: ListPart): unknown[] {
  if ("added" in part) return part.added;
  if ("count" in part) return list.slice(part.from, part.from + part.count);
  return [applyChange(list[part.from], part.change)];
}
