/** Groups records by a key. Keys and records stay in order. */
export function groupBy<Entry, Key>(records: Iterable<Entry>, keyOf: (record: Entry) => Key) {
  const groups = new Map<Key, Entry[]>();
  for (const record of records) {
    const key = keyOf(record);
    const group = groups.get(key);
    if (group) group.push(record);
    else groups.set(key, [record]);
  }
  return groups;
}
