const EITHER = new Intl.ListFormat("en-GB", { type: "disjunction" });
const ALL = new Intl.ListFormat("en-GB", { type: "conjunction" });

/** Joins words with "or": "north, south or west". */
export const anyOf = (words: readonly string[]) => EITHER.format(words);

/** Joins words with "and": "Lyra and Tobble". */
export const allOf = (words: readonly string[]) => ALL.format(words);

const A_FEW = 4;

/** Shortens a long list: "Lyra, Tobble, Mira, Toren and 3 more". */
export function summarizeList(words: readonly string[]): string {
  const others = words.length - A_FEW;
  return allOf(others > 0 ? [...words.slice(0, A_FEW), `${others} more`] : words);
}

/** Lists records by their quoted names, shortened as above. */
export const quotedNames = (records: readonly { name: string }[]) =>
  summarizeList(records.map(({ name }) => `"${name}"`));
