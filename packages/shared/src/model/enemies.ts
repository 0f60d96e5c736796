/*
 * Defines an enemy and the behavior rules it carries, each of which pairs a condition with an
 * action.
 */
import { z } from "zod";
import { ElementRatesSchema } from "./elements";
import { HexColorSchema, IdentifierSchema } from "./identifiers";
import { RecordNameSchema } from "./record-names";
import { StatsSchema } from "./stats";

const ENEMY_RULE_CONDITIONS = ["always", "target-near", "target-far", "hp-low", "cooldown-ready"] as const;
const ENEMY_RULE_ACTIONS = ["approach", "retreat", "use-skill", "guard", "wait"] as const;

/**
 * The fields aren't checked against each other: a `use-skill` rule without a `skillId` parses.
 * `threshold` is required even if the condition is `always`.
 */
export const EnemyBehaviorRuleSchema = z.object({
  id: IdentifierSchema,
  priority: z.int().min(0).max(999),
  condition: z.enum(ENEMY_RULE_CONDITIONS),
  threshold: z.number(),
  action: z.enum(ENEMY_RULE_ACTIONS),
  skillId: IdentifierSchema.optional(),
  cooldownMs: z.int().min(0),
  enabled: z.boolean(),
});
export type EnemyBehaviorRule = z.infer<typeof EnemyBehaviorRuleSchema>;

/**
 * An enemy needs at least one skill, while `behavior` and `dropItemIds` may be empty. The two
 * ranges are checked separately, so `returnRange` may be smaller than `detectionRange`. Omitted
 * `elementRates` become an empty record, which means a multiplier of 1 for each element.
 */
export const EnemySchema = z.object({
  id: IdentifierSchema,
  name: RecordNameSchema,
  description: z.string().max(2000).default(""),
  color: HexColorSchema,
  spriteAssetId: IdentifierSchema.optional(),
  animationSetId: IdentifierSchema.optional(),
  shadowAssetId: IdentifierSchema.optional(),
  spriteScale: z.number().min(0.1).max(8).optional(),
  level: z.int().min(1).max(999),
  stats: StatsSchema,
  skillIds: z.array(IdentifierSchema).min(1),
  detectionRange: z.number().min(0).max(10_000),
  returnRange: z.number().min(0).max(10_000),
  experienceReward: z.int().min(0),
  currencyReward: z.int().min(0),
  dropItemIds: z.array(IdentifierSchema),
  behavior: z.array(EnemyBehaviorRuleSchema),
  boss: z.boolean(),
  elementRates: ElementRatesSchema.default({}),
  tags: z.array(z.string()).default([]),
  notes: z.string().max(10_000).default(""),
});
export type Enemy = z.infer<typeof EnemySchema>;
