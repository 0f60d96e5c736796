import { isDeepStrictEqual } from "node:util";
import { isRecord } from "@halvane/shared/model/is-record";
import { areSameRecords } from "./same-records";

/**
 * Puts what an author has changed since `before` into what others have made of it meanwhile: field by field, and in lists
 * by the ids of their records. What has an id is one thing: where both have changed it, the author's stands, and
 * `onReplaced` is told of the other. What both have added is joined, too, unless `added` stands for one thing in its place.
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
  // Each may have deleted what the other has left, and some lists must not be empty.
  return parts.length > 0 ? (parts.map(([, part]) => part) as Work) : own;
}

type Parts = Map<unknown, unknown>;

/** Answers nothing for what can't be taken apart. Among translations, "id" is Indonesian. */
function partsOf(value: unknown): Parts | undefined {
  if (isRecord(value)) return typeof value.id === "string" ? undefined : new Map(Object.entries(value));
  if (!Array.isArray(value)) return undefined;
  const parts = new Map(value.map((entry) => [Object(entry).id, entry]));
  return parts.size === value.length && !parts.has(undefined) ? parts : undefined;
}

/**
 * The keys of both, in the order of others unless the author has changed it. What only one of them has stays behind what it
 * followed.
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
