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

export function longestText(type: EventCommandType, key: string): number | undefined {
  return longestTextAt(schemaOf(type), key);
}
