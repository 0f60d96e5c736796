/** Anything that can tell whether a record with an id exists. */
type Records = Pick<ReadonlyMap<string, unknown>, "has">;
type Table<Value> = Readonly<Record<string, Value>>;

export function mapValues<From, To>(
  table: Table<From>,
  read: (value: From, key: string) => To,
): Record<string, To> {
  return Object.fromEntries(Object.entries(table).map(([key, value]) => [key, read(value, key)]));
}

/** The entries whose keys are ids of existing records. */
export function withKnownKeys<Value>(records: Records, table: Table<Value>): Record<string, Value> {
  return Object.fromEntries(Object.entries(table).filter(([id]) => records.has(id)));
}

/** The entries whose values are ids of existing records. */
export function withKnownValues(records: Records, table: Table<string>): Record<string, string> {
  return Object.fromEntries(Object.entries(table).filter(([, id]) => records.has(id)));
}

export function withRenamedKey<Value>(table: Table<Value>, from: string, to: string): Record<string, Value> {
  return Object.fromEntries(Object.entries(table).map(([key, value]) => [key === from ? to : key, value]));
}
