import type { Enemy } from "../model/enemies";
import type { Skill } from "../model/skills";
import type { RandomSource } from "../rules/random";
import { applyDamage, type Combatant } from "./combatants";
import { calculateDamage, type DamageResult } from "./damage";
import { activateSkill, BadTiming, requireAlive, requireReadySkill } from "./skill-activation";
import { passStatusTime } from "./status-time";

export type BattleOutcome = "ongoing" | "victory" | "defeat";

export interface BattleRewards {
  experience: number;
  currency: number;
  itemIds: string[];
}

const LONGEST_STEP_MS = 1000;

/** The rules of one battle: its clock, and the fighters whose health decides it. */
export class CombatSimulation {
  readonly combatants: Combatant[];
  /** The battle clock; it stands still whenever the battle is not updated. */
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

  /** Pays for the skill and strikes with it; throws, with a sentence for the player, when that can't be. */
  useSkill(
    attackerId: string,
    defenderId: string,
    skill: Skill,
    random: RandomSource = Math.random,
  ): DamageResult {
    const attacker = this.requireCombatant(attackerId);
    const defender = this.requireCombatant(defenderId);
    requireAlive(attacker);
    if (!defender.alive) throw new Error(`${defender.name} is already defeated.`);
    requireReadySkill(attacker, skill, this.timeMs);
    if (Math.hypot(defender.x - attacker.x, defender.y - attacker.y) > skill.range) {
      throw new BadTiming(`${defender.name} is out of range.`);
    }
    activateSkill(attacker, skill, this.timeMs);
    return this.resolveSkillHit(attackerId, defenderId, skill, random);
  }

  /** The contact of an action that was paid for earlier. */
  resolveSkillHit(
    attackerId: string,
    defenderId: string,
    skill: Skill,
    random: RandomSource = Math.random,
  ): DamageResult {
    const defender = this.requireCombatant(defenderId);
    const result = calculateDamage(this.requireCombatant(attackerId), defender, skill, random);
    const amount = applyDamage(defender, result.amount, this.timeMs);
    return { ...result, amount, defeated: !defender.alive };
  }

  update(elapsedMs: number): void {
    const stepMs = Math.min(LONGEST_STEP_MS, Math.max(0, elapsedMs));
    this.timeMs += stepMs;
    for (const combatant of this.combatants) {
      if (!combatant.alive) continue;
      passStatusTime(combatant, this.timeMs, stepMs);
    }
  }

  requireCombatant(id: string): Combatant {
    const combatant = this.combatants.find((candidate) => candidate.id === id);
    if (!combatant) throw new Error(`Combatant "${id}" does not exist.`);
    return combatant;
  }
}

/** What a won battle pays; an item dropped twice is listed twice. */
export function collectRewards(enemies: readonly Enemy[]): BattleRewards {
  return {
    experience: enemies.reduce((sum, enemy) => sum + enemy.experienceReward, 0),
    currency: enemies.reduce((sum, enemy) => sum + enemy.currencyReward, 0),
    itemIds: enemies.flatMap((enemy) => enemy.dropItemIds),
  };
}
