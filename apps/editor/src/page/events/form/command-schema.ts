import { EventCommandSchema, type EventCommandType } from "@halvane/shared/model/commands";
import type { z } from "zod";
import type { NumberBounds } from "../../form/field-values";
import { boundsAt, longestTextAt } from "../../form/schema-bounds";

const schemas = new Map<string, z.ZodObject>();

/** The stored shape of a command: the only place that knows what its fields accept. */
function schemaOf(type: EventCommandType): z.ZodObject {
  if (schemas.size === 0) {
    const union = (EventCommandSchema as unknown as z.ZodLazy<z.ZodDiscriminatedUnion>).unwrap();
    for (const option of union.options as z.ZodObject[]) {
      schemas.set((option.shape.type as z.ZodLiteral<string>).value, option);
    }
  }
  return schemas.get(type)!;
}

/** Which numbers a field of the command accepts; any where it takes other values too. */
export function commandNumberBounds(type: EventCommandType, key: string): NumberBounds {
  return boundsAt(schemaOf(type), key);
}

/** The numbers that the record has where a new command says nothing. */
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
