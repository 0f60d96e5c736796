import { z } from "zod";

/** The longest name that most kinds of records accept. Some have a lower limit. */
export const LONGEST_NAME = 120;

export const RecordNameSchema = z.string().min(1).max(LONGEST_NAME);

/** Adds a suffix to a name, and shortens the name if the result would be too long to save. */
export const addSuffix = (name: string, suffix: string, longest = LONGEST_NAME): string =>
  name.slice(0, longest - suffix.length) + suffix;

export const withoutCopySuffix = (name: string): string => name.replace(/ copy( \d+)?$/i, "");

/** Returns the first free name for a copy: "Slime Copy", then "Slime Copy 2". */
export function copyName(
  name: string,
  others: readonly { name: string }[],
  longest = LONGEST_NAME,
  word = "Copy",
): string {
  const original = withoutCopySuffix(name);
  for (let number = 1; ; number += 1) {
    const copy = addSuffix(original, number === 1 ? ` ${word}` : ` ${word} ${number}`, longest);
    if (!others.some((other) => other.name === copy)) return copy;
  }
}
