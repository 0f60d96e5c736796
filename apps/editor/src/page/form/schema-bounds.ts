import { z } from "zod";
import type { NumberBounds } from "./field-values";

/** What a record's schema accepts at a path such as "settings.saveSlots", whether or not the value may be absent. */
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

/** Which numbers a value can be; any where it can be something else too. */
function numberBounds(schema: unknown): NumberBounds {
  if (!(schema instanceof z.ZodNumber)) return {};
  const { minValue, maxValue, isInt } = schema;
  return { min: finite(minValue), max: finite(maxValue), whole: isInt };
}

function finite(bound: number | null): number | undefined {
  return bound !== null && Number.isFinite(bound) ? bound : undefined;
}

/** How many characters a text can have; as many as one likes where nothing is said. */
export function longestTextAt(schema: z.ZodType, path: string): number | undefined {
  const text = schemaAt(schema, path);
  return text instanceof z.ZodString ? (text.maxLength ?? undefined) : undefined;
}

export function boundsAt(schema: z.ZodType, path: string): NumberBounds {
  return numberBounds(schemaAt(schema, path));
}
