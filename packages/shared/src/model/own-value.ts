/**
 * Reads an own property. For objects whose keys come from authors: plain access also finds inherited ones such as
 * "constructor".
 */
export function ownValue<Value>(
  table: Readonly<Record<string, Value>> | undefined,
  key: string,
): Value | undefined {
  return table !== undefined && Object.hasOwn(table, key) ? table[key] : undefined;
}
