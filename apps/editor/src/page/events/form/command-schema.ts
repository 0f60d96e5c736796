import { EventCommandSchema, type EventCommandType } from "@halvane/shared/model/commands";
import type { z } from "zod";
import type { NumberBounds } from "../../form/field-values";
import { boundsAt, longestTextAt } from "../../form/schema-bounds";

const schemas = new Map<string, z.ZodObject>();

/** The stored format of a command. It defines what each field accepts. */
function schemaOf(type: EventCommandType): z.ZodObject {
  if (schemas.size === 0) {
    const union = (EventCommandSchema as unknown as z.ZodLazy<z.ZodDiscriminatedUnion>).unwrap();
    for (const option of union.options as z.ZodObject[]) {
      schemas.set((option.shape.type as z.ZodLiteral<string>).value, option);
    }
  }
  return schemas.get(type)!;
}

/** The bounds of a number field. Fields that also accept other types have none. */
export function commandNumberBounds(type: EventCommandType, key: string): NumberBounds {
  return boundsAt(schemaOf(type), key);
}

/** The schema's default numbers, for values that a new command doesn't set. */
export function defaultNumbers(type: EventCommandType): Record<string, number> {
  const defaults = Object.entries(schemaOf(type).shape).map(([key, field]) => [
    key,
    (field as z.ZodType).safeParse(undefined).data,
  ]);
  return Object.fromEntries(defaults.filter(([, value]) => typeof value === "number"));
}

export function longestText(type: EventCommandType, key: string): number | undefined {
  return longestTextAt(schemaOf(type), key);
}
