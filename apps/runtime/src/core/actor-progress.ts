import { clampStat } from "@halvane/shared/combat/combatants";
import type { Actor } from "@halvane/shared/model/actors";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { ownValue } from "@halvane/shared/model/own-value";
import { STAT_KEYS, type Stats } from "@halvane/shared/model/stats";
import { effectiveStats, equippedItems, type Loadout } from "@halvane/shared/rules/equipment";
import { skillsAtLevel } from "@halvane/shared/rules/levels";
import type { RuntimeState } from "./runtime-state";

export function levelOf(state: RuntimeState, actor: Actor): number {
  return ownValue(state.actorLevel, actor.id) ?? actor.startingLevel;
}

/** Updates `partyActorLevels`, which event conditions check. */
export function updatePartyLevels(state: RuntimeState): void {
  const levels = state.partyActorLevels;
  // This runs in every frame, so create a new object only if a level or the party has changed.
  let current = true;
  for (const actorId of state.partyActorIds) {
    if (ownValue(levels, actorId) !== (ownValue(state.actorLevel, actorId) ?? 1)) current = false;
  }
  for (const actorId in levels) if (!state.partyActorIds.includes(actorId)) current = false;
  if (current) return;
  state.partyActorLevels = Object.fromEntries(
    state.partyActorIds.map((actorId) => [actorId, ownValue(state.actorLevel, actorId) ?? 1]),
  );
}

export function loadoutOf(state: RuntimeState, actor: Actor): Loadout {
  return ownValue(state.actorEquipment, actor.id) ?? actor.startingEquipment;
}

/** The name that an event gave the actor, else the authored name. */
export function actorDisplayName(state: RuntimeState, actor: Actor): string {
  return ownValue(state.actorNames, actor.id) ?? actor.name;
}

export function statsWithLoadout(
  bundle: ProjectBundle,
  actor: Actor,
  level: number,
  loadout: Loadout,
): Stats {
  const slots = bundle.manifest.settings.equipSlots;
  return effectiveStats(actor, level, equippedItems(slots, loadout, bundle.database.items));
}

/** The actor's current stats: level growth, equipment and bonuses, without statuses. */
export function actorStats(bundle: ProjectBundle, state: RuntimeState, actor: Actor): Stats {
  const stats = statsWithLoadout(bundle, actor, levelOf(state, actor), loadoutOf(state, actor));
  const bonuses = ownValue(state.actorStatBonuses, actor.id);
  if (!bonuses) return stats;
  for (const key of STAT_KEYS) {
    const bonus = bonuses[key];
    if (bonus !== undefined) stats[key] = clampStat(key, stats[key] + bonus);
  }
  return stats;
}

/** The skills of the level, plus those learned in play, minus those forgotten. */
export function actorSkillIds(state: RuntimeState, actor: Actor, level: number): string[] {
  const forgotten = ownValue(state.actorForgottenSkillIds, actor.id) ?? [];
  const known = new Set(skillsAtLevel(actor, level));
  for (const skillId of ownValue(state.actorLearnedSkillIds, actor.id) ?? []) known.add(skillId);
  for (const skillId of forgotten) known.delete(skillId);
  return [...known];
}

/** Adds the missing entries (level, experience, equipment, HP, MP) of an actor who joins the party. */
export function initializeActorProgress(bundle: ProjectBundle, state: RuntimeState, actor: Actor): void {
  const { id } = actor;
  if (!Object.hasOwn(state.actorLevel, id)) state.actorLevel[id] = actor.startingLevel;
  if (!Object.hasOwn(state.actorExperience, id)) state.actorExperience[id] = 0;
  if (!Object.hasOwn(state.actorEquipment, id)) state.actorEquipment[id] = { ...actor.startingEquipment };
  const hasHp = Object.hasOwn(state.actorHp, id);
  const hasMp = Object.hasOwn(state.actorMp, id);
  if (hasHp && hasMp) return;
  const { maxHp, maxMp } = actorStats(bundle, state, actor);
  if (!hasHp) state.actorHp[id] = maxHp;
  if (!hasMp) state.actorMp[id] = maxMp;
}
