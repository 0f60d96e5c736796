import type { ElementRates } from "../model/elements";
import { STAT_BOUNDS, type StatKey, type Stats } from "../model/stats";
import type { CombatStatus } from "./statuses";

export type Team = "party" | "enemy";

/** A fighter in a battle. HP, MP and status effects change in place. */
export interface Combatant {
  id: string;
  name: string;
  team: Team;
  /** The stats without status effects. `combatStats` applies the effects. */
  stats: Stats;
  hp: number;
  mp: number;
  alive: boolean;
  /** Until this time on the battle clock, hits are ignored. */
  invulnerableUntilMs: number;
  statuses: CombatStatus[];
  /** HP lost to status effects and not yet shown on the screen. */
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

/** Clamps and rounds a stat. Combat uses whole numbers only, even for stats that can have fractions elsewhere. */
export function clampStat(stat: StatKey, value: number): number {
  const { minimum, maximum } = STAT_BOUNDS[stat];
  return Math.min(maximum, Math.max(minimum, Math.round(value)));
}

/** Removes whole points of HP and returns how many were lost. */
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

/** Restores whole points up to the maximum and returns how many. Never revives. */
export function applyHealing(target: Combatant, amount: number): number {
  if (!target.alive) return 0;
  const applied = Math.max(0, Math.min(target.stats.maxHp - target.hp, Math.trunc(amount)));
  target.hp += applied;
  return applied;
}
