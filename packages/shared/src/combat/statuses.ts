import type { Skill } from "../model/skills";
import type { Stats } from "../model/stats";
import type { StatusEffect } from "../model/status-effects";
import { type Combatant, clampStat } from "./combatants";

/** A status effect on a fighter. Its strength is copied at the start and never updated. */
export interface CombatStatus
  extends Pick<
    StatusEffect,
    | "id"
    | "damagePerSecond"
    | "healingPerSecond"
    | "attackMultiplier"
    | "defenseMultiplier"
    | "movementMultiplier"
  > {
  remainingMs: number;
  stacks: number;
  /** Fractions of a point that haven't been applied yet. */
  pendingDamage: number;
  pendingHealing: number;
}

export interface StatusModifiers {
  attack: number;
  defense: number;
  movement: number;
}

export const NEUTRAL_STATUS_MODIFIERS: Readonly<StatusModifiers> = { attack: 1, defense: 1, movement: 1 };

export function createCombatStatus(definition: StatusEffect): CombatStatus {
  return {
    id: definition.id,
    remainingMs: definition.durationMs,
    stacks: 1,
    damagePerSecond: definition.damagePerSecond,
    healingPerSecond: definition.healingPerSecond,
    attackMultiplier: definition.attackMultiplier,
    defenseMultiplier: definition.defenseMultiplier,
    movementMultiplier: definition.movementMultiplier,
    pendingDamage: 0,
    pendingHealing: 0,
  };
}

export function isHarmfulStatus(definition: StatusEffect): boolean {
  const { attackMultiplier, defenseMultiplier, movementMultiplier } = definition;
  return (
    definition.damagePerSecond > 0 || Math.min(attackMultiplier, defenseMultiplier, movementMultiplier) < 1
  );
}

export function statusModifiers(statuses: readonly CombatStatus[]): StatusModifiers {
  const modifiers = { ...NEUTRAL_STATUS_MODIFIERS };
  for (const status of statuses) {
    const stacks = Math.max(1, Math.floor(status.stacks));
    modifiers.attack *= status.attackMultiplier ** stacks;
    modifiers.defense *= status.defenseMultiplier ** stacks;
    modifiers.movement *= status.movementMultiplier ** stacks;
  }
  return modifiers;
}

/** The stats with status effects. Returns the given object if the effects don't change any stat. */
export function combatStats(stats: Stats, statuses: readonly CombatStatus[]): Stats {
  if (statuses.length === 0) return stats;
  const { attack, defense, movement } = statusModifiers(statuses);
  if (attack === 1 && defense === 1 && movement === 1) return stats;
  return {
    ...stats,
    attack: clampStat("attack", stats.attack * attack),
    defense: clampStat("defense", stats.defense * defense),
    movementSpeed: clampStat("movementSpeed", stats.movementSpeed * movement),
  };
}

/** Adds a status effect, or renews and stacks an existing one. Returns true if it is new. */
export function applyStatusEffect(target: Pick<Combatant, "statuses">, definition: StatusEffect): boolean {
  const present = target.statuses.find((status) => status.id === definition.id);
  if (!present) {
    target.statuses.push(createCombatStatus(definition));
    return true;
  }
  present.remainingMs = Math.max(present.remainingMs, definition.durationMs);
  present.stacks = Math.min(definition.maximumStacks, present.stacks + 1);
  return false;
}

/** Applies a skill's status effects to the target. Returns those that are new. */
export function applySkillStatuses(
  target: Pick<Combatant, "statuses">,
  skill: Skill,
  definitions: readonly StatusEffect[],
): StatusEffect[] {
  return skill.statusEffectIds
    .map((id) => definitions.find((definition) => definition.id === id))
    .filter((definition) => definition !== undefined)
    .filter((definition) => applyStatusEffect(target, definition));
}
