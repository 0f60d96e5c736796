import { isCellList } from "../model/cell-lists";
import { parseAssetBinding } from "../model/gui";

/** Counts how often the rest of the project contains a record's id, as a value or as a key. */
export function countReferences(project: unknown, id: string): number {
  return countIn(project, id) - 1;
}

/** Whether a record contains another record's id. */
export const refersTo = (record: unknown, id: string): boolean => countIn(record, id) > 0;

function countIn(value: unknown, id: string): number {
  if (typeof value === "string") return value === id || parseAssetBinding(value) === id ? 1 : 0;
  if (typeof value !== "object" || value === null || isCellList(value)) return 0;
  let count = 0;
  for (const [key, entry] of Object.entries(value)) count += (key === id ? 1 : 0) + countIn(entry, id);
  return count;
}
