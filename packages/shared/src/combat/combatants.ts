import type { ElementRates } from "../model/elements";
import { STAT_BOUNDS, type StatKey, type Stats } from "../model/stats";
import type { CombatStatus } from "./statuses";

export type Team = "party" | "enemy";

/** One fighter of a battle. Its points and statuses change in place while it fights. */
export interface Combatant {
  id: string;
  name: string;
  team: Team;
  /** The sheet without statuses; `combatStats` folds them in. */
  stats: Stats;
  hp: number;
  mp: number;
  alive: boolean;
  /** Hits before this time on the battle clock are ignored. */
  invulnerableUntilMs: number;
  statuses: CombatStatus[];
  /** What they have taken of his health, and nobody has been shown yet. */
  lostToStatuses: number;
  elementRates: ElementRates;
}

export function createCombatant(
  id: string,
  name: string,
  team: Team,
  stats: Stats,
  elementRates: ElementRates = {},
): Combatant {
  return {
    id,
    name,
    team,
    stats: { ...stats },
    hp: stats.maxHp,
    mp: stats.maxMp,
    alive: true,
    invulnerableUntilMs: 0,
    statuses: [],
    lostToStatuses: 0,
    elementRates: { ...elementRates },
  };
}

/** Combat works in whole numbers: every stat is rounded, also those that a sheet keeps as fractions. */
export function clampStat(stat: StatKey, value: number): number {
  const { minimum, maximum } = STAT_BOUNDS[stat];
  return Math.min(maximum, Math.max(minimum, Math.round(value)));
}

/** Takes whole points and answers how many were lost. */
export function applyDamage(target: Combatant, amount: number, nowMs: number): number {
  if (!target.alive || target.invulnerableUntilMs > nowMs) return 0;
  const applied = Math.min(target.hp, Math.max(0, Math.trunc(amount)));
  target.hp -= applied;
  if (target.hp <= 0) {
    target.hp = 0;
    target.alive = false;
  }
  return applied;
}

/** Restores whole points up to the maximum and answers how many; never revives. */
export function applyHealing(target: Combatant, amount: number): number {
  if (!target.alive) return 0;
  const applied = Math.max(0, Math.min(target.stats.maxHp - target.hp, Math.trunc(amount)));
  target.hp += applied;
  return applied;
}
