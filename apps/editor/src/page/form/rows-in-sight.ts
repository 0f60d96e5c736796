import { defaultRangeExtractor, type Range } from "@tanstack/react-virtual";

/**
 * The rows that a virtual list renders: the visible ones, and the row with the keyboard focus, even if it is scrolled
 * out of view. -1 for no such row.
 */
export const rowsInSightAnd = (reached: number) => (range: Range) => {
  const rows = defaultRangeExtractor(range);
  return reached < 0 || rows.includes(reached) ? rows : [...rows, reached].sort((a, b) => a - b);
};
