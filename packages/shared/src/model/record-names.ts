import { z } from "zod";

/** What most kinds of records accept; a few have shorter names. */
export const LONGEST_NAME = 120;

export const RecordNameSchema = z.string().min(1).max(LONGEST_NAME);

/** A long name loses its end, so that the copy can be saved. */
export function nameOfCopy(name: string, longest = LONGEST_NAME, suffix = " Copy"): string {
  return name.slice(0, longest - suffix.length) + suffix;
}
