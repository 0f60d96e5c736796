import type { Actor } from "../model/actors";
import { INTEGER_STAT_KEYS, STAT_BOUNDS, STAT_KEYS, type StatKey, type Stats } from "../model/stats";

/** An actor's level and experience, as stored by the runtime and in saves. */
export interface ActorProgress {
  level: number;
  /** The total experience gained since the starting level. */
  experience: number;
}

export interface ExperienceGain extends ActorProgress {
  levelsGained: number;
  leveledUp: boolean;
  /** The ids of the skills learned at the new levels. */
  learned: string[];
  previousStats: Stats;
  stats: Stats;
}

const INTEGER_STATS: ReadonlySet<StatKey> = new Set(INTEGER_STAT_KEYS);

/** Clamps a value to the stat's range, then rounds it if the stat is a whole number. */
export function clampStat(stat: StatKey, value: number): number {
  const { minimum, maximum } = STAT_BOUNDS[stat];
  const bounded = Math.min(maximum, Math.max(minimum, value));
  return INTEGER_STATS.has(stat) ? Math.round(bounded) : bounded;
}

export function maximumLevel(actor: Actor): number {
  return Math.max(actor.startingLevel, actor.maximumLevel);
}

export function clampLevel(actor: Actor, level: number): number {
  return Math.min(maximumLevel(actor), Math.max(actor.startingLevel, level));
}

/** The total experience needed to reach a level. The starting level needs 0. */
export function experienceForLevel(actor: Actor, level: number): number {
  const gained = clampLevel(actor, level) - actor.startingLevel;
  if (gained <= 0) return 0;
  const { base, extra, accelerationA, accelerationB } = actor.experienceCurve;
  const rising = base * gained ** (0.9 + accelerationA / 250) * (gained + 1) * (gained + 2);
  return Math.round(rising / (6 + gained ** 2 / 50 / accelerationB) + gained * extra);
}

export function experienceToNextLevel(actor: Actor, level: number): number {
  const current = clampLevel(actor, level);
  if (current >= maximumLevel(actor)) return 0;
  return experienceForLevel(actor, current + 1) - experienceForLevel(actor, current);
}

export function levelForExperience(actor: Actor, total: number): number {
  let reached = actor.startingLevel;
  let tooHigh = maximumLevel(actor) + 1;
  // A binary search works, because a level never needs less experience than the one before.
  while (tooHigh - reached > 1) {
    const middle = Math.floor((reached + tooHigh) / 2);
    if (total >= experienceForLevel(actor, middle)) reached = middle;
    else tooHigh = middle;
  }
  return reached;
}

/** The progress from the current level to the next, from 0 to 1. At the last level, it's 1. */
export function levelProgress(actor: Actor, total: number): number {
  const level = levelForExperience(actor, total);
  const step = experienceToNextLevel(actor, level);
  if (step <= 0) return 1;
  return Math.min(1, Math.max(0, (total - experienceForLevel(actor, level)) / step));
}

/** The actor's stats at a level, without equipment. */
export function statsAtLevel(actor: Actor, level: number): Stats {
  const gained = clampLevel(actor, level) - actor.startingLevel;
  const span = maximumLevel(actor) - actor.startingLevel;
  const stats = { ...actor.stats };
  for (const stat of STAT_KEYS) {
    const curve = actor.statCurves?.[stat];
    if (curve) {
      const eased = (span <= 0 ? 1 : gained / span) ** curve.exponent;
      stats[stat] = clampStat(stat, curve.atMinimum + (curve.atMaximum - curve.atMinimum) * eased);
    } else {
      stats[stat] = clampStat(stat, actor.stats[stat] + (actor.statGrowth[stat] ?? 0) * gained);
    }
  }
  return stats;
}

/** Returns the starting skills, then the learned ones by level. */
export function skillsAtLevel(actor: Actor, level: number): string[] {
  const target = clampLevel(actor, level);
  const known = [...actor.skillIds];
  for (const learned of actor.learnedSkills.toSorted((a, b) => a.level - b.level)) {
    if (learned.level <= target && !known.includes(learned.skillId)) known.push(learned.skillId);
  }
  return known;
}

/** Adds experience in place and updates the level. */
export function applyExperience(progress: ActorProgress, actor: Actor, amount: number): ExperienceGain {
  const previousLevel = clampLevel(actor, progress.level);
  const experience = Math.max(0, Math.floor(progress.experience)) + Math.max(0, Math.floor(amount));
  const level = levelForExperience(actor, experience);
  const levelsGained = Math.max(0, level - previousLevel);
  progress.experience = experience;
  progress.level = level;
  const knownBefore = levelsGained > 0 ? new Set(skillsAtLevel(actor, previousLevel)) : undefined;
  return {
    level,
    experience,
    levelsGained,
    leveledUp: levelsGained > 0,
    learned: knownBefore ? skillsAtLevel(actor, level).filter((id) => !knownBefore.has(id)) : [],
    previousStats: statsAtLevel(actor, previousLevel),
    stats: statsAtLevel(actor, level),
  };
}

/** Gives every active member the full experience, and members in reserve their share of it. */
export function distributeExperience(
  actorIds: readonly string[],
  amount: number,
  reserve: { actorIds: readonly string[]; rate: number } = { actorIds: [], rate: 0 },
): Map<string, number> {
  const award = Math.max(0, Math.floor(amount));
  const benchAward = Math.floor(award * Math.min(1, Math.max(0, reserve.rate)));
  const awards = new Map(actorIds.map((id) => [id, award]));
  for (const id of benchAward > 0 ? reserve.actorIds : []) {
    if (!awards.has(id)) awards.set(id, benchAward);
  }
  return awards;
}
