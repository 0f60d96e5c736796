import { z } from "zod";
import { IdentifierSchema } from "./identifiers";

/** The order in which stats are always listed. */
export const STAT_KEYS = [
  "maxHp",
  "maxMp",
  "attack",
  "defense",
  "magicAttack",
  "magicDefense",
  "agility",
  "movementSpeed",
  "criticalChance",
  "criticalDamage",
] as const;
export const StatKeySchema = z.enum(STAT_KEYS);
export type StatKey = z.infer<typeof StatKeySchema>;

export const INTEGER_STAT_KEYS = [
  "maxHp",
  "maxMp",
  "attack",
  "defense",
  "magicAttack",
  "magicDefense",
  "agility",
] as const satisfies readonly StatKey[];

interface StatRange {
  readonly minimum: number;
  readonly maximum: number;
}

/** The minimum and maximum of each stat. Schemas and code that clamps stats both use these. */
export const STAT_BOUNDS: Readonly<Record<StatKey, StatRange>> = {
  maxHp: { minimum: 1, maximum: 9_999_999 },
  maxMp: { minimum: 0, maximum: 9_999_999 },
  attack: { minimum: 0, maximum: 999_999 },
  defense: { minimum: 0, maximum: 999_999 },
  magicAttack: { minimum: 0, maximum: 999_999 },
  magicDefense: { minimum: 0, maximum: 999_999 },
  agility: { minimum: 0, maximum: 999_999 },
  movementSpeed: { minimum: 1, maximum: 2000 },
  criticalChance: { minimum: 0, maximum: 1 },
  criticalDamage: { minimum: 1, maximum: 10 },
};

function statValue(key: StatKey) {
  const { minimum, maximum } = STAT_BOUNDS[key];
  return z.number().min(minimum).max(maximum);
}

export const StatsSchema = z.object({
  maxHp: statValue("maxHp").int(),
  maxMp: statValue("maxMp").int(),
  attack: statValue("attack").int(),
  defense: statValue("defense").int(),
  magicAttack: statValue("magicAttack").int(),
  magicDefense: statValue("magicDefense").int(),
  agility: statValue("agility").int(),
  movementSpeed: statValue("movementSpeed"),
  criticalChance: statValue("criticalChance"),
  criticalDamage: statValue("criticalDamage"),
});
export type Stats = z.infer<typeof StatsSchema>;

function statModifier(key: StatKey) {
  const { maximum } = STAT_BOUNDS[key];
  return z.number().min(-maximum).max(maximum);
}

/** Clamps a stat modifier to the range of `StatModifiersSchema`, because a larger bonus couldn't be saved. */
export function boundStatModifier(key: StatKey, value: number): number {
  const { maximum } = STAT_BOUNDS[key];
  return Math.min(Math.max(value, -maximum), maximum);
}

/** Amounts added to the stats. Missing stats stay unchanged. */
export const StatModifiersSchema = z.object({
  maxHp: statModifier("maxHp").int().optional(),
  maxMp: statModifier("maxMp").int().optional(),
  attack: statModifier("attack").int().optional(),
  defense: statModifier("defense").int().optional(),
  magicAttack: statModifier("magicAttack").int().optional(),
  magicDefense: statModifier("magicDefense").int().optional(),
  agility: statModifier("agility").int().optional(),
  movementSpeed: statModifier("movementSpeed").optional(),
  criticalChance: statModifier("criticalChance").optional(),
  criticalDamage: statModifier("criticalDamage").optional(),
});
export type StatModifiers = z.infer<typeof StatModifiersSchema>;

/** The experience that an actor needs for each level. */
export const ExperienceCurveSchema = z.object({
  base: z.int().min(1).max(9999).default(30),
  extra: z.int().min(0).max(9999).default(20),
  accelerationA: z.int().min(1).max(100).default(30),
  accelerationB: z.int().min(1).max(100).default(30),
});
export type ExperienceCurve = z.infer<typeof ExperienceCurveSchema>;

/** How a stat grows from the starting level to the maximum level. */
export const StatCurveSchema = z.object({
  atMinimum: z.number().min(0).max(9_999_999),
  atMaximum: z.number().min(0).max(9_999_999),
  exponent: z.number().min(0.1).max(8).default(1),
});

export const LearnedSkillSchema = z.object({
  level: z.int().min(1).max(999),
  skillId: IdentifierSchema,
});
