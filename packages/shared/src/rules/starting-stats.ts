import { type ExperienceCurve, ExperienceCurveSchema, type Stats } from "../model/stats";

export const DEFAULT_EXPERIENCE_CURVE: Readonly<ExperienceCurve> = Object.freeze(
  ExperienceCurveSchema.parse({}),
);

/** The base stats of all starter and sample characters. */
export const BASE_STATS: Readonly<Stats> = Object.freeze({
  maxHp: 100,
  maxMp: 30,
  attack: 18,
  defense: 8,
  magicAttack: 12,
  magicDefense: 8,
  agility: 10,
  movementSpeed: 130,
  criticalChance: 0.08,
  criticalDamage: 1.5,
});

/** The stats of a new actor. New enemies are weaker. */
export const defaultStats: Readonly<Stats> = {
  maxHp: 100,
  maxMp: 20,
  attack: 10,
  defense: 8,
  magicAttack: 10,
  magicDefense: 8,
  agility: 10,
  movementSpeed: 120,
  criticalChance: 0.05,
  criticalDamage: 1.5,
};

/** The growth of a new actor's stats per level. */
export const defaultStatGrowth = {
  maxHp: 12,
  maxMp: 4,
  attack: 2,
  defense: 1.5,
  magicAttack: 1.5,
  magicDefense: 1.5,
  agility: 1,
} as const satisfies Partial<Stats>;
