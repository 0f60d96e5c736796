/*
 * Defines an item record: its trade values, its effects when used or equipped, and its references
 * to other records by id. The references are checked for form alone, not for whether their targets
 * exist.
 */
import { z } from "zod";
import { IdentifierSchema } from "./identifiers";
import { RecordNameSchema } from "./record-names";
import { StatModifiersSchema } from "./stats";

const ITEM_CATEGORIES = [
  "consumable",
  "key",
  "material",
  "quest",
  "battle",
  "field",
  "weapon",
  "armor",
] as const;
const ItemCategorySchema = z.enum(ITEM_CATEGORIES);

/**
 * The fields are independent: a weapon parses without `equipSlotId`, and `consumable` isn't
 * derived from `category`. Recovery values are whole numbers without limits, so they may be
 * negative.
 */
export const ItemSchema = z.object({
  id: IdentifierSchema,
  name: RecordNameSchema,
  description: z.string().max(2000).default(""),
  iconAssetId: IdentifierSchema.optional(),
  category: ItemCategorySchema,
  equipSlotId: IdentifierSchema.optional(),
  meleeSkillId: IdentifierSchema.optional(),
  rangedSkillId: IdentifierSchema.optional(),
  price: z.int().min(0),
  maximumStack: z.int().min(1).max(999_999),
  sellable: z.boolean(),
  consumable: z.boolean(),
  hpRecovery: z.int(),
  mpRecovery: z.int(),
  statModifiers: StatModifiersSchema.default({}),
  statusEffectIds: z.array(IdentifierSchema).max(16).default([]),
  curesStatusEffectIds: z.array(IdentifierSchema).max(16).default([]),
  useEffectAssetId: IdentifierSchema.optional(),
  useAnimationAction: z.string().min(1).max(120).optional(),
  useSoundAssetId: IdentifierSchema.optional(),
  tags: z.array(z.string()).default([]),
  notes: z.string().max(10_000).default(""),
});
export type Item = z.infer<typeof ItemSchema>;
