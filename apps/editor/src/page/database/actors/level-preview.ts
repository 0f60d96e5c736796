import type { Actor } from "@halvane/shared/model/actors";
import {
  experienceForLevel,
  experienceToNextLevel,
  maximumLevel,
  statsAtLevel,
} from "@halvane/shared/rules/levels";
import { GROWTH_STATS } from "../combatants/stat-labels";

const SHOWN_LEVELS = [25, 50];

interface LevelRow {
  level: number;
  totalExperience: number;
  /** Undefined at the last level. */
  toNext: number | undefined;
  /** In the order of `GROWTH_STATS`. */
  stats: number[];
}

/** The actor's experience and statistics at the starting level, the last level and some levels between them. */
export function levelPreview(actor: Actor): LevelRow[] {
  const cap = maximumLevel(actor);
  const levels = [actor.startingLevel, ...SHOWN_LEVELS, cap]
    .filter((level) => level >= actor.startingLevel && level <= cap)
    .sort((a, b) => a - b);
  return [...new Set(levels)].map((level) => {
    const stats = statsAtLevel(actor, level);
    return {
      level,
      totalExperience: experienceForLevel(actor, level),
      toNext: level < cap ? experienceToNextLevel(actor, level) : undefined,
      stats: GROWTH_STATS.map(([key]) => Math.round(stats[key])),
    };
  });
}
