import { isCellList } from "../../model/cell-lists";

export interface TextField {
  readonly key: string;
  readonly record: Record<string, unknown>;
  /** The names of the records around the text, outermost first. */
  readonly place: readonly string[];
}

/**
 * Rewrites all texts of a value in place, at any depth. Visits a record's own texts before those of its nested
 * records, so that decisions about an event apply to its pages.
 */
export function rewriteTexts(
  value: unknown,
  rewrite: (text: string, field: TextField) => string,
  place: readonly string[] = [],
): void {
  if (typeof value !== "object" || value === null || isCellList(value)) return;
  const record = value as Record<string, unknown>;
  const here = typeof record.name === "string" ? [...place, record.name] : place;
  for (const [key, text] of Object.entries(record)) {
    if (typeof text !== "string") continue;
    const rewritten = rewrite(text, { key, record, place: here });
    if (rewritten !== text) record[key] = rewritten;
  }
  for (const part of Object.values(record)) rewriteTexts(part, rewrite, here);
}
