const ROWS: Record<string, number> = { ArrowUp: -1, ArrowDown: 1 };
const PAGES: Record<string, number> = { PageUp: -1, PageDown: 1 };
const ENTRIES: Record<string, number> = { ArrowLeft: -1, ArrowRight: 1, Home: -Infinity, End: Infinity };

/** The index that an arrow key, Page Up, Page Down, Home or End moves to, or undefined for other keys. */
export function stepInList(
  key: string,
  current: number,
  count: number,
  columns = 1,
  rowsOnPage = 10,
): number | undefined {
  const rows = ROWS[key] ?? (PAGES[key] ?? 0) * rowsOnPage;
  const entries = ENTRIES[key];
  if (!(rows || entries) || count === 0) return undefined;
  if (current < 0) return 0;
  const within = (place: number, last: number) => Math.min(last, Math.max(0, place));
  if (!rows) return within(current + entries!, count - 1);
  const row = within(Math.floor(current / columns) + rows, Math.floor((count - 1) / columns));
  return within(row * columns + (current % columns), count - 1);
}
