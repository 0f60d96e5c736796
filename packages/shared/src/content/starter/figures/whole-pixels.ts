/** Rounds to whole pixels. Adding 0 turns -0 into 0, because comparisons and stored records distinguish the two. */
export const wholePixels = (value: number): number => Math.round(value) + 0;
