/*
 * Looks up facts about actors by combining their database record with the saved state and, during
 * a battle, with the simulation. Values in the state win over the record, so a changed sprite
 * hides the original one. Battle stats are built in layers: the plain stats first, then the
 * statuses, which come from the battle or the state. The party is one ordered list, cut at a
 * single index into active and reserve members.
 */
import { type CombatStatus, combatStats } from "@halvane/shared/combat/statuses";
import type { Actor } from "@halvane/shared/model/actors";
import { ownValue } from "@halvane/shared/model/own-value";
import type { Stats } from "@halvane/shared/model/stats";
import { actorDisplayName, actorStats } from "../core/actor-progress";
import { actorStatuses } from "../core/actor-statuses";
import type { AnimatedRecord } from "../systems/callbacks";
import type { GameScene } from "./game-scene";

/**
 * Throws instead of returning undefined, so callers can use the result without a check.
 */
export function currentActor(scene: GameScene): Actor {
  const actor = scene.records.actors.get(scene.world.controlledActorId);
  if (!actor) throw new Error("Controlled actor does not exist.");
  return actor;
}

/** Returns the id under which a character's animations are found: its animation set or its sprite sheet. */
export function setKeyOf(scene: GameScene, owner: AnimatedRecord): string | undefined {
  // The state is asked only for actors, because its keys are actor ids. A changed sheet leads to
  // its own animation set, or else to the sheet's id; the record's set is skipped because it
  // belongs to the old look.
  const changed = isActor(scene, owner) && ownValue(scene.state.actorSpriteAssetIds, owner.id);
  if (changed) return scene.world.animations?.setOfSheet(changed) ?? changed;
  return owner.animationSetId ?? owner.spriteAssetId;
}

/**
 * Compares the object itself, not just the id, so another kind of record that shares an actor's id
 * isn't taken for that actor.
 */
function isActor({ records }: GameScene, owner: AnimatedRecord): owner is Actor {
  return "id" in owner && records.actors.get(String(owner.id)) === owner;
}

export function spriteOf(scene: GameScene, actor: Actor): string | undefined {
  return ownValue(scene.state.actorSpriteAssetIds, actor.id) ?? actor.spriteAssetId;
}

export function nameOf(scene: GameScene, actor: Actor): string {
  return actorDisplayName(scene.state, actor);
}

export function statsOf(scene: GameScene, actor: Actor): Stats {
  return actorStats(scene.bundle, scene.state, actor);
}

/** The actor's current statuses. During a battle, the hero's come from the battle simulation. */
export function statusesOf(scene: GameScene, actor: Actor): CombatStatus[] {
  // Without a battle this is undefined, which matches no actor id, so the saved statuses are used.
  const fighter = scene.world.combat?.combatants[0];
  if (fighter?.id === actor.id) return fighter.statuses;
  return actorStatuses(scene.bundle, scene.state, actor.id);
}

/** The actor's stats, including the effects of statuses. */
export function battleStatsOf(scene: GameScene, actor: Actor): Stats {
  return combatStats(statsOf(scene, actor), statusesOf(scene, actor));
}

/**
 * With a limit of 3 and five ids, the first three are active and the last two are the reserve.
 */
export function activePartyActorIds(scene: GameScene): string[] {
  return scene.state.partyActorIds.slice(0, activePartySize(scene));
}

export function reservePartyActorIds(scene: GameScene): string[] {
  return scene.state.partyActorIds.slice(activePartySize(scene));
}

/**
 * At least 1, so the first member stays active. A negative limit would make `slice` count from the
 * end of the list.
 */
function activePartySize(scene: GameScene): number {
  return Math.max(1, scene.bundle.manifest.settings.gameplay.maxActiveParty);
}
