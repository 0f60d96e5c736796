const ROWS: Record<string, number> = { ArrowUp: -1, ArrowDown: 1, PageUp: -10, PageDown: 10 };
const ENTRIES: Record<string, number> = { ArrowLeft: -1, ArrowRight: 1, Home: -Infinity, End: Infinity };

/**
 * Long lists have the focus themselves, so that Tab leads past them and no entry that scrolls away takes it along.
 * Answers the entry that a key chooses, if it chooses any.
 */
export function stepInList(key: string, current: number, count: number, columns = 1): number | undefined {
  const steps = (ROWS[key] ?? 0) * columns || ENTRIES[key];
  if (!steps || count === 0) return undefined;
  return current < 0 ? 0 : Math.min(count - 1, Math.max(0, current + steps));
}
