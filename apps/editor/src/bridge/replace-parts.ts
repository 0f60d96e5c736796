import { isCellList } from "@halvane/shared/model/cell-lists";

/**
 * Replaces parts of a value. Only the objects that contain a replaced part are copied. Lists of cells aren't searched,
 * because they can have millions of entries.
 */
export function replaceParts(
  value: unknown,
  isWanted: (part: unknown) => boolean,
  replacementOf: (part: unknown) => unknown,
): unknown {
  if (isWanted(value)) return replacementOf(value);
  if (typeof value !== "object" || value === null || isCellList(value)) return value;
  const keys = Object.keys(value);
  const parts = Object.values(value);
  const replaced = parts.map((part) => replaceParts(part, isWanted, replacementOf));
  if (replaced.every((part, index) => part === parts[index])) return value;
  return Array.isArray(value)
    ? replaced
    : Object.fromEntries(keys.map((key, index) => [key, replaced[index]]));
}
