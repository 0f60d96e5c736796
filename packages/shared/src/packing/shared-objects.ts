type List = readonly unknown[];

/** Returns a new prefix for the names that replace shared objects. It is random, so no other text begins with it. */
export const newPrefix = () => `${Math.random().toString(36).slice(2)}:`;

/**
 * Finds objects and lists that several records share, such as one tile in many tilesets. Only searches the records,
 * their lists and the entries of these lists. A full search would take longer than sending the remaining objects
 * twice.
 */
export function findShared(lists: Iterable<List>): unknown[] {
  const seen = new Set<unknown>();
  const shared = new Set<unknown>();
  const isNew = (value: unknown) => {
    if (typeof value !== "object" || value === null) return false;
    const isKnown = seen.has(value);
    (isKnown ? shared : seen).add(value);
    return !isKnown;
  };
  for (const list of lists) {
    for (const record of list) {
      if (!isNew(record)) continue;
      for (const inner of listsIn(record)) if (isNew(inner)) inner.forEach(isNew);
    }
  }
  return [...shared];
}

/** Returns a function that replaces a record's shared objects with their names. */
export function replaceShared(shared: List, name: string): (record: unknown) => unknown {
  const names = new Map(shared.map((object, index) => [object, name + index]));
  const nameOf = (value: unknown) => names.get(value) ?? value;
  const shorten = (list: unknown[]) =>
    names.get(list) ?? (list.some((entry) => names.has(entry)) ? list.map(nameOf) : list);
  return (record) => {
    const known = nameOf(record);
    if (known !== record || typeof record !== "object" || record === null) return known;
    const shortened = Object.entries(record)
      .map(([key, value]) => [key, value, Array.isArray(value) ? shorten(value) : value])
      .filter(([, value, short]) => value !== short);
    if (shortened.length === 0) return record;
    return { ...record, ...Object.fromEntries(shortened.map(([key, , short]) => [key, short])) };
  };
}

/** Replaces the names with the shared objects again. */
export function restoreShared(records: unknown[], shared: List, name: string): void {
  const placeIn = (owner: unknown) => {
    if (typeof owner !== "object" || owner === null) return;
    for (const [key, value] of Object.entries(owner)) {
      if (typeof value === "string" && value.startsWith(name))
        (owner as Record<string, unknown>)[key] = shared[Number(value.slice(name.length))];
    }
  };
  for (const record of records) {
    placeIn(record);
    listsIn(record).forEach(placeIn);
  }
  placeIn(records);
}

function listsIn(record: unknown): unknown[][] {
  return typeof record === "object" && record !== null ? Object.values(record).filter(Array.isArray) : [];
}
