/** Rounds to whole pixels. Adding 0 turns -0 into 0, because deep comparisons treat them as different. */
export const wholePixels = (value: number): number => Math.round(value) + 0;
