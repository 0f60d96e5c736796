import type { Enemy } from "../model/enemies";
import type { Combatant } from "./combatants";
import { updateStatusEffects } from "./update-status-effects";

export type BattleOutcome = "ongoing" | "victory" | "defeat";

export interface BattleRewards {
  experience: number;
  currency: number;
  itemIds: string[];
}

const LONGEST_STEP_MS = 1000;

/** Simulates a battle: advances its clock, applies status effects and returns the outcome. */
export class CombatSimulation {
  readonly combatants: Combatant[];
  /** The battle clock. It only advances with `update`. */
  timeMs = 0;

  constructor(combatants: Combatant[]) {
    this.combatants = combatants;
  }

  get outcome(): BattleOutcome {
    const stands = (team: Combatant["team"]) =>
      this.combatants.some((combatant) => combatant.team === team && combatant.alive);
    if (!stands("party")) return "defeat";
    return stands("enemy") ? "ongoing" : "victory";
  }

  update(elapsedMs: number): void {
    const stepMs = Math.min(LONGEST_STEP_MS, Math.max(0, elapsedMs));
    this.timeMs += stepMs;
    for (const combatant of this.combatants) {
      if (!combatant.alive) continue;
      updateStatusEffects(combatant, this.timeMs, stepMs);
    }
  }
}

/** The rewards of a won battle. An item dropped twice is listed twice. */
export function collectRewards(enemies: readonly Enemy[]): BattleRewards {
  return {
    experience: enemies.reduce((sum, enemy) => sum + enemy.experienceReward, 0),
    currency: enemies.reduce((sum, enemy) => sum + enemy.currencyReward, 0),
    itemIds: enemies.flatMap((enemy) => enemy.dropItemIds),
  };
}
