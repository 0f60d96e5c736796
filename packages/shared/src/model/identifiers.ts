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

export const HexColorSchema = z.string().regex(/^#[0-9a-fA-F]{6}$/);

/** An ISO 8601 date and time in UTC, ending in "Z"; seconds may be left out. */
export const TimestampSchema = z.iso.datetime();
