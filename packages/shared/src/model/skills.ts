import { z } from "zod";
import { HitShapeSchema } from "./hit-shapes";
import { IdentifierSchema } from "./identifiers";
import { RecordNameSchema } from "./record-names";

const SKILL_CATEGORIES = ["attack", "skill", "magic", "item"] as const;
const SKILL_TARGETS = [
  "self",
  "nearest-enemy",
  "selected-enemy",
  "directional",
  "circle",
  "line",
  "all-enemies",
  "all-allies",
  "selected-ally",
] as const;
const SkillTargetSchema = z.enum(SKILL_TARGETS);

const durationMs = z.int().min(0).max(3_600_000);

export const SkillSchema = z.object({
  id: IdentifierSchema,
  name: RecordNameSchema,
  description: z.string().max(2000).default(""),
  executionMode: z.enum(["animation", "skill"]).optional(),
  contactGeometry: z.enum(["animation", "skill"]).optional(),
  iconAssetId: IdentifierSchema.optional(),
  animationAction: z.string().min(1).max(120).optional(),
  effectAssetId: IdentifierSchema.optional(),
  battleAnimationId: IdentifierSchema.optional(),
  projectileAssetId: IdentifierSchema.optional(),
  projectileSpeed: z.number().positive().optional(),
  projectileLifetimeMs: z.int().min(1).optional(),
  projectileCollidesWithTerrain: z.boolean().optional(),
  category: z.enum(SKILL_CATEGORIES),
  resourceCost: z.int().min(0).max(999_999),
  cooldownMs: durationMs,
  castTimeMs: durationMs,
  recoveryMs: durationMs,
  range: z.number().min(0).max(10_000),
  target: SkillTargetSchema,
  element: z.string().min(1).max(80),
  basePower: z.int().min(-999_999).max(999_999),
  attackScaling: z.number().min(0).max(100),
  defenseScaling: z.number().min(0).max(100),
  canCritical: z.boolean(),
  knockback: z.number().min(0).max(10_000),
  hitstunMs: z.int().min(0).max(60_000),
  superArmor: z.boolean().default(false),
  hitbox: HitShapeSchema,
  statusEffectIds: z.array(IdentifierSchema),
  tags: z.array(z.string()).default([]),
  notes: z.string().max(10_000).default(""),
});
export type Skill = z.infer<typeof SkillSchema>;
