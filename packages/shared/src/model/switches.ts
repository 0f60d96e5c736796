import { z } from "zod";
import { IdentifierSchema } from "./identifiers";

export const SwitchDefinitionSchema = z.object({
  id: IdentifierSchema,
  name: z.string().min(1).max(120),
  defaultValue: z.boolean(),
  description: z.string().max(500).default(""),
});
export type SwitchDefinition = z.infer<typeof SwitchDefinitionSchema>;
