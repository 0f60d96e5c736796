import { isDeepStrictEqual } from "node:util";
import { isRecord } from "@halvane/shared/model/is-record";
import { areSameRecords } from "./same-records";

/** A value as both sides last knew it, with the author's changes, and with those of others. */
export type Versions = [before: unknown, own: unknown, others: unknown];

/**
 * Three-way merge: applies an author's changes since `before` to the version of others. Objects are merged field by
 * field, lists by the ids of their records. A record with an id is merged as a whole: if both sides have changed it,
 * the author's version wins, and `onReplaced` gets the other version.
 *
 * Values that both sides have added are merged in the same way. If `added` is a string, they are treated as a whole
 * instead.
 */
export function mergeWork<Work>(
  before: Work,
  own: Work,
  others: Work,
  onReplaced: (replaced: unknown) => void = () => {},
  added: unknown = [],
): Work {
  if (areSameRecords(before, own)) return others;
  if (areSameRecords(before, others) || areSameRecords(own, others)) return own;
  const [was, mine, theirs] = [before ?? added, own, others].map(partsOf);
  if (!was || !mine || !theirs) {
    onReplaced(others ?? own);
    return own;
  }
  const parts = keysInOrder(was.keys(), mine.keys(), theirs.keys())
    .map((key) => [key, mergeWork(was.get(key), mine.get(key), theirs.get(key), onReplaced, added)] as const)
    .filter(([, part]) => part !== undefined);
  if (isRecord(own)) return Object.fromEntries(parts) as Work;
  // Each side may have deleted the records that the other side kept, and some lists must not be empty.
  return parts.length > 0 ? (parts.map(([, part]) => part) as Work) : own;
}

type Parts = Map<unknown, unknown>;

/**
 * Splits a value into parts that can be merged separately; undefined if it has none. Only a string counts as a
 * record's id: in the list of languages, the key "id" is Indonesian.
 */
function partsOf(value: unknown): Parts | undefined {
  if (isRecord(value)) return typeof value.id === "string" ? undefined : new Map(Object.entries(value));
  if (!Array.isArray(value)) return undefined;
  const parts = new Map(value.map((entry) => [idOf(entry), entry]));
  return parts.size === value.length && !parts.has(undefined) ? parts : undefined;
}

/** An installed plugin has its id in its manifest. */
export const idOf = (entry: unknown) => Object(entry).id ?? Object(entry).manifest?.id;

/**
 * Merges the keys of both sides, in the others' order unless the author has changed the order. A key that only one
 * side has stays after the key that it followed there.
 */
export function keysInOrder<Key>(before: Iterable<Key>, own: Iterable<Key>, others: Iterable<Key>): Key[] {
  const [was, mine, theirs] = [new Set(before), new Set(own), new Set(others)];
  const keptOf = (keys: Set<Key>, other: Set<Key>) => [...keys].filter((key) => other.has(key));
  const hasOwnOrder = !isDeepStrictEqual(keptOf(was, mine), keptOf(mine, was));
  const [first, second] = hasOwnOrder ? [mine, theirs] : [theirs, mine];
  const keys = [...first];
  let previous: Key | undefined;
  for (const key of second) {
    if (!first.has(key)) keys.splice(keys.indexOf(previous!) + 1, 0, key);
    previous = key;
  }
  return keys;
}
