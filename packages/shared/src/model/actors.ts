import { z } from "zod";
import { ElementRatesSchema } from "./elements";
import { HexColorSchema, IdentifierSchema } from "./identifiers";
import {
  ExperienceCurveSchema,
  LearnedSkillSchema,
  StatCurveSchema,
  StatKeySchema,
  StatsSchema,
} from "./stats";

const PARTY_BEHAVIORS = [
  "aggressive",
  "balanced",
  "defensive",
  "healer",
  "support",
  "ranged",
  "manual",
] as const;
const PARTY_RULE_CONDITIONS = [
  "always",
  "enemy-near",
  "enemy-far",
  "ally-hp-below",
  "self-hp-below",
  "mp-above",
] as const;
const PARTY_RULE_ACTIONS = ["attack", "use-skill", "guard", "follow", "retreat"] as const;

/**
 * A stat as the key of a record. It is parsed as a string first, so that each unknown key is reported at its own
 * path.
 */
const StatTableKeySchema = z.string().pipe(StatKeySchema);

export const PartyBehaviorRuleSchema = z.object({
  id: IdentifierSchema,
  enabled: z.boolean().default(true),
  priority: z.int().min(0).max(999).default(0),
  condition: z.enum(PARTY_RULE_CONDITIONS),
  threshold: z.number().default(0),
  action: z.enum(PARTY_RULE_ACTIONS),
  skillId: IdentifierSchema.optional(),
  cooldownMs: z.int().min(0).max(60_000).default(1500),
});
export type PartyBehaviorRule = z.infer<typeof PartyBehaviorRuleSchema>;

export const ActorSchema = z.object({
  id: IdentifierSchema,
  name: z.string().min(1).max(80),
  nickname: z.string().max(80).default(""),
  description: z.string().max(2000).default(""),
  color: HexColorSchema,
  spriteAssetId: IdentifierSchema.optional(),
  animationSetId: IdentifierSchema.optional(),
  portraitAssetId: IdentifierSchema.optional(),
  shadowAssetId: IdentifierSchema.optional(),
  spriteScale: z.number().min(0.1).max(8).optional(),
  startingLevel: z.int().min(1).max(999),
  maximumLevel: z.int().min(1).max(999),
  stats: StatsSchema,
  experienceCurve: ExperienceCurveSchema.prefault({}),
  statGrowth: z.partialRecord(StatTableKeySchema, z.number()).default({}),
  statCurves: z.partialRecord(StatTableKeySchema, StatCurveSchema).optional(),
  learnedSkills: z.array(LearnedSkillSchema).max(200).default([]),
  skillIds: z.array(IdentifierSchema),
  startingEquipment: z
    .record(IdentifierSchema, IdentifierSchema, {
      // Reports what is wrong with the key instead of "Invalid key in record".
      error: (issue) => (issue.code === "invalid_key" ? issue.issues[0]?.message : undefined),
    })
    .default({}),
  controllable: z.boolean(),
  partyBehavior: z.enum(PARTY_BEHAVIORS),
  partyRules: z.array(PartyBehaviorRuleSchema).max(16).default([]),
  elementRates: ElementRatesSchema.default({}),
  tags: z.array(z.string()).default([]),
  notes: z.string().max(10_000).default(""),
});
export type Actor = z.infer<typeof ActorSchema>;
