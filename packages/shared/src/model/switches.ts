import { z } from "zod";
import { IdentifierSchema } from "./identifiers";
import { RecordNameSchema } from "./record-names";

export const SwitchDefinitionSchema = z.object({
  id: IdentifierSchema,
  name: RecordNameSchema,
  defaultValue: z.boolean(),
  description: z.string().max(500).default(""),
});
export type SwitchDefinition = z.infer<typeof SwitchDefinitionSchema>;
