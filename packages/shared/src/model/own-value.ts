/**
 * Reads an own property of an object whose keys come from authors. Plain access would also find inherited properties
 * such as "constructor".
 */
export function ownValue<Value>(
  table: Readonly<Record<string, Value>> | undefined,
  key: string,
): Value | undefined {
  return table !== undefined && Object.hasOwn(table, key) ? table[key] : undefined;
}
