/** A coordinate in whole pixels. Adding 0 turns a rounded -0 into 0, which records and comparisons tell apart. */
export const wholePixels = (value: number): number => Math.round(value) + 0;
