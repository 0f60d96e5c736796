import { z } from "zod";
import { IdentifierSchema, PointSchema } from "./identifiers";
import { RecordNameSchema } from "./record-names";

export const VariableDefinitionSchema = z.object({
  id: IdentifierSchema,
  name: RecordNameSchema,
  type: z.enum(["number", "boolean", "string", "actor", "item", "map", "position", "identifier"]),
  defaultValue: z.union([z.number(), z.boolean(), z.string(), PointSchema]),
  description: z.string().max(500).default(""),
});
export type VariableDefinition = z.infer<typeof VariableDefinitionSchema>;
