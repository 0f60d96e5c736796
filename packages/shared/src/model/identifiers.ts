import { z } from "zod";

export const IdentifierSchema = z
  .string()
  .min(1)
  .max(80)
  .regex(/^[A-Za-z0-9][A-Za-z0-9._-]*$/, "Use letters, numbers, dots, dashes, or underscores.");

export const VersionSchema = z
  .string()
  .min(1)
  .max(40)
  .regex(/^\d+(\.\d+)*(-[A-Za-z0-9.-]+)?$/, "Expected a version like 1.2.0.");

export const PointSchema = z.object({ x: z.number(), y: z.number() });
export type Point = z.infer<typeof PointSchema>;

export const HexColorSchema = z
  .string()
  .regex(/^#[0-9a-fA-F]{6}$/, "Use # and six digits or letters from A to F, such as #4CAF50.");

const UTC_DATE_AND_TIME = /^\d{4}-\d\d-\d\dT([01]\d|2[0-3]):[0-5]\d(:[0-5]\d(\.\d+)?)?Z$/;

function isTimestamp(text: string): boolean {
  if (!UTC_DATE_AND_TIME.test(text)) return false;
  const date = new Date(text);
  // `Date` turns an invalid day, such as February 30, into one of the next month.
  return !Number.isNaN(date.getTime()) && date.toISOString().startsWith(text.slice(0, 10));
}

/** An ISO 8601 date and time in UTC, ending in "Z". Seconds are optional. */
export const TimestampSchema = z.string().check(({ value, issues }) => {
  if (!isTimestamp(value)) issues.push({ code: "invalid_format", format: "datetime", input: value });
});
