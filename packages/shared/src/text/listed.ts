const EITHER = new Intl.ListFormat("en-GB", { type: "disjunction" });
const ALL = new Intl.ListFormat("en-GB", { type: "conjunction" });

/** "north, south or west". */
export const anyOf = (words: readonly string[]) => EITHER.format(words);

/** "Lyra and Tobble". */
export const allOf = (words: readonly string[]) => ALL.format(words);
