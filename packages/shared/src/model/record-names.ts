import { z } from "zod";

/** What most kinds of records accept; a few have shorter names. */
export const LONGEST_NAME = 120;

export const RecordNameSchema = z.string().min(1).max(LONGEST_NAME);

/** "Slime Copy", then "Slime Copy 2". A long name loses its end, so that the copy can be saved. */
export function nameOfCopy(
  name: string,
  others: readonly { name: string }[],
  longest = LONGEST_NAME,
  word = "Copy",
): string {
  const original = name.replace(/ copy( \d+)?$/i, "");
  for (let number = 1; ; number += 1) {
    const suffix = number === 1 ? ` ${word}` : ` ${word} ${number}`;
    const copy = original.slice(0, longest - suffix.length) + suffix;
    if (!others.some((other) => other.name === copy)) return copy;
  }
}
