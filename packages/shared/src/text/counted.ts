/** Adds a plural s: "1 frame", "3 frames". */
export const counted = (amount: number, noun: string) => `${amount} ${noun}${amount === 1 ? "" : "s"}`;
