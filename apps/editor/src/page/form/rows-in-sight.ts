import { defaultRangeExtractor, type Range } from "@tanstack/react-virtual";

/** Of a long list, those in sight, and the one that keys reach wherever the author has scrolled to; -1 where none does. */
export const rowsInSightAnd = (reached: number) => (range: Range) => {
  const rows = defaultRangeExtractor(range);
  return reached < 0 || rows.includes(reached) ? rows : [...rows, reached].sort((a, b) => a - b);
};
