import { defaultRangeExtractor, type Range } from "@tanstack/react-virtual";

/**
 * Returns the rows that a virtual list renders: the visible ones, and the row with the keyboard focus, even if it is
 * scrolled out of view. `reached` is the index of the focused row, or -1.
 */
export const rowsInSightAnd = (reached: number) => (range: Range) => {
  const rows = defaultRangeExtractor(range);
  return reached < 0 || rows.includes(reached) ? rows : [...rows, reached].sort((a, b) => a - b);
};
