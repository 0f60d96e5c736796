import { isCellList } from "../model/cell-lists";

/** How often a record's id stands in the rest of the project, as a value or as a key. */
export function countReferences(project: unknown, id: string): number {
  return countIn(project, id) - 1;
}

function countIn(value: unknown, id: string): number {
  if (value === id) return 1;
  if (typeof value !== "object" || value === null || isCellList(value)) return 0;
  let count = 0;
  for (const [key, entry] of Object.entries(value)) count += (key === id ? 1 : 0) + countIn(entry, id);
  return count;
}
