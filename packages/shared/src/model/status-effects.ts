import { z } from "zod";
import { IdentifierSchema } from "./identifiers";
import { RecordNameSchema } from "./record-names";

const multiplier = z.number().min(0).max(100);

export const StatusEffectSchema = z.object({
  id: IdentifierSchema,
  name: RecordNameSchema,
  description: z.string().max(2000).default(""),
  iconAssetId: IdentifierSchema.optional(),
  durationMs: z.int().min(0),
  maximumStacks: z.int().min(1).max(999),
  damagePerSecond: z.int(),
  healingPerSecond: z.int(),
  attackMultiplier: multiplier,
  defenseMultiplier: multiplier,
  movementMultiplier: multiplier,
  persistAfterBattle: z.boolean(),
});
export type StatusEffect = z.infer<typeof StatusEffectSchema>;

/** The values of a status effect that has no effect yet. */
export const NO_EFFECT = {
  damagePerSecond: 0,
  healingPerSecond: 0,
  attackMultiplier: 1,
  defenseMultiplier: 1,
  movementMultiplier: 1,
  persistAfterBattle: false,
};
