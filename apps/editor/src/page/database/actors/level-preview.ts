import type { Actor } from "@halvane/shared/model/actors";
import {
  experienceForLevel,
  experienceToNextLevel,
  maximumLevel,
  statsAtLevel,
} from "@halvane/shared/rules/levels";
import { GROWTH_STATS } from "../combatants/stat-words";

const SHOWN_LEVELS = [25, 50];

interface LevelRow {
  level: number;
  totalExperience: number;
  /** Nothing at the last level. */
  toNext: number | undefined;
  /** In the order of the growing statistics. */
  stats: number[];
}

/** What an actor is like at the start, at the end and on the way. */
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
