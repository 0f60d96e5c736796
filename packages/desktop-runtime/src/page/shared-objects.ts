type List = readonly unknown[];

/** What stands in the place of shared objects begins with this name; it is new each time, so no other text does. */
export const newName = () => `${Math.random().toString(36).slice(2)}:`;

/**
 * The objects that several records hold, such as one tile in many tilesets. Only records and the entries of their own
 * lists are looked at: to look at everything would take longer than to carry the rest twice.
 */
export function findShared(lists: Iterable<List>): unknown[] {
  const seen = new Set<unknown>();
  const shared = new Set<unknown>();
  const lookAt = (entry: unknown) => {
    if (typeof entry !== "object" || entry === null) return;
    if (seen.has(entry)) shared.add(entry);
    else seen.add(entry);
  };
  for (const list of lists) {
    for (const record of list) {
      if (!seen.has(record)) for (const inner of listsIn(record)) inner.forEach(lookAt);
      lookAt(record);
    }
  }
  return [...shared];
}

/** Answers what turns a record into one with names in the place of shared objects. */
export function nameShared(shared: List, name: string): (record: unknown) => unknown {
  const names = new Map(shared.map((object, index) => [object, name + index]));
  const nameOf = (entry: unknown) => names.get(entry) ?? entry;
  return (record) => {
    const known = nameOf(record);
    if (known !== record || typeof record !== "object" || record === null) return known;
    const lists = Object.entries(record).filter(
      ([, list]) => Array.isArray(list) && list.some((entry) => names.has(entry)),
    );
    if (lists.length === 0) return record;
    return { ...record, ...Object.fromEntries(lists.map(([key, list]) => [key, list.map(nameOf)])) };
  };
}

/** Puts the objects back to where their names stand. */
export function placeShared(records: unknown[], shared: List, name: string): void {
  const placeIn = (list: unknown[]) => {
    list.forEach((entry, index) => {
      if (typeof entry === "string" && entry.startsWith(name))
        list[index] = shared[Number(entry.slice(name.length))];
    });
  };
  for (const record of records) listsIn(record).forEach(placeIn);
  placeIn(records);
}

function listsIn(record: unknown): unknown[][] {
  return typeof record === "object" && record !== null ? Object.values(record).filter(Array.isArray) : [];
}
