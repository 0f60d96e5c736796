/**
 * Reads a table whose keys come from authors. A plain index would find "constructor" and the like in every table.
 */
export function ownValue<Value>(
  table: Readonly<Record<string, Value>> | undefined,
  key: string,
): Value | undefined {
  return table !== undefined && Object.hasOwn(table, key) ? table[key] : undefined;
}
