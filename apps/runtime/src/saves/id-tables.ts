/** What knows the ids of a kind of record. */
type Records = Pick<ReadonlyMap<string, unknown>, "has">;
type Table<Value> = Readonly<Record<string, Value>>;

export function mapValues<From, To>(
  table: Table<From>,
  read: (value: From, key: string) => To,
): Record<string, To> {
  return Object.fromEntries(Object.entries(table).map(([key, value]) => [key, read(value, key)]));
}

/** The entries whose keys are ids of such records. */
export function keyedBy<Value>(records: Records, table: Table<Value>): Record<string, Value> {
  return Object.fromEntries(Object.entries(table).filter(([id]) => records.has(id)));
}

/** The entries whose values are ids of such records. */
export function naming(records: Records, table: Table<string>): Record<string, string> {
  return Object.fromEntries(Object.entries(table).filter(([, id]) => records.has(id)));
}
