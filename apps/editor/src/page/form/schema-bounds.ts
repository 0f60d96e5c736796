import { z } from "zod";
import type { NumberBounds } from "./field-values";

/** The schema at a path such as "settings.saveSlots", even if the value is optional. */
function schemaAt(schema: unknown, path: string): unknown {
  return path.split(".").reduce((part, key) => {
    const object = withoutDefault(part);
    return object instanceof z.ZodObject ? withoutDefault(object.shape[key]) : undefined;
  }, schema);
}

function withoutDefault(schema: unknown): unknown {
  let inner = schema;
  while (inner instanceof z.ZodDefault || inner instanceof z.ZodPrefault || inner instanceof z.ZodOptional) {
    inner = inner.unwrap();
  }
  return inner;
}

/** The bounds of a number schema. Other schemas have none. */
function numberBounds(schema: unknown): NumberBounds {
  if (!(schema instanceof z.ZodNumber)) return {};
  const { minValue, maxValue, isInt } = schema;
  return { min: finite(minValue), max: finite(maxValue), whole: isInt };
}

function finite(bound: number | null): number | undefined {
  return bound !== null && Number.isFinite(bound) ? bound : undefined;
}

/** The maximum length of the text at this path, or undefined if there is none. */
export function longestTextAt(schema: z.ZodType, path: string): number | undefined {
  const text = schemaAt(schema, path);
  return text instanceof z.ZodString ? (text.maxLength ?? undefined) : undefined;
}

export function boundsAt(schema: z.ZodType, path: string): NumberBounds {
  return numberBounds(schemaAt(schema, path));
}
