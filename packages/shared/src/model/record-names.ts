import { z } from "zod";

/** What most kinds of records accept; a few have shorter names. */
export const LONGEST_NAME = 120;

export const RecordNameSchema = z.string().min(1).max(LONGEST_NAME);

/** A long name loses its end, so that the record can be saved. */
export const nameWith = (name: string, suffix: string, longest = LONGEST_NAME): string =>
  name.slice(0, longest - suffix.length) + suffix;

export const withoutCopy = (name: string): string => name.replace(/ copy( \d+)?$/i, "");

/** "Slime Copy", then "Slime Copy 2". */
export function nameOfCopy(
  name: string,
  others: readonly { name: string }[],
  longest = LONGEST_NAME,
  word = "Copy",
): string {
  const original = withoutCopy(name);
  for (let number = 1; ; number += 1) {
    const copy = nameWith(original, number === 1 ? ` ${word}` : ` ${word} ${number}`, longest);
    if (!others.some((other) => other.name === copy)) return copy;
  }
}
