import type { Combatant } from "@halvane/shared/combat/combatants";
import { createCombatStatus } from "@halvane/shared/combat/statuses";
import type { Actor } from "@halvane/shared/model/actors";
import { ownValue } from "@halvane/shared/model/own-value";
import type { Vitals } from "@halvane/shared/rules/item-use";
import { restartStatusTimes } from "../core/actor-statuses";
import { statsOf } from "./actors";
import type { GameScene } from "./game-scene";

/**
 * The combatant of the controlled character, which contains its HP and MP during a battle. Undefined for other
 * actors.
 */
function fighterOf({ world }: GameScene, actor: Actor): Combatant | undefined {
  const fighter = world.combat?.combatants[0];
  return fighter?.id === actor.id ? fighter : undefined;
}

export function vitalsOf(scene: GameScene, actor: Actor): Vitals {
  const { actorHp, actorMp, actorStatusEffectIds } = scene.state;
  const fighter = fighterOf(scene, actor);
  const { maxHp, maxMp } = statsOf(scene, actor);
  return {
    hp: fighter?.hp ?? ownValue(actorHp, actor.id) ?? maxHp,
    mp: fighter?.mp ?? ownValue(actorMp, actor.id) ?? maxMp,
    statusEffectIds: fighter?.statuses.map(({ id }) => id) ?? ownValue(actorStatusEffectIds, actor.id) ?? [],
  };
}

export function setVitals(scene: GameScene, actor: Actor, { hp, mp, statusEffectIds }: Vitals): void {
  const { state } = scene;
  const before = ownValue(state.actorStatusEffectIds, actor.id) ?? [];
  const caught = statusEffectIds.filter((id) => !before.includes(id));
  restartStatusTimes(state, actor.id, caught);
  state.actorHp[actor.id] = hp;
  state.actorMp[actor.id] = mp;
  state.actorStatusEffectIds[actor.id] = statusEffectIds;
  const fighter = fighterOf(scene, actor);
  if (!fighter) return;
  fighter.hp = hp;
  fighter.mp = mp;
  fighter.alive = hp > 0;
  // Statuses that the fighter already has keep their remaining time.
  const running = new Map(fighter.statuses.map((status) => [status.id, status]));
  fighter.statuses = statusEffectIds.flatMap((id) => {
    const definition = scene.records.statusEffects.get(id);
    return running.get(id) ?? (definition ? createCombatStatus(definition) : []);
  });
}

export function refillVitals(scene: GameScene, actor: Actor): void {
  const { maxHp, maxMp } = statsOf(scene, actor);
  setVitals(scene, actor, { ...vitalsOf(scene, actor), hp: maxHp, mp: maxMp });
}

/** Limits HP and MP to their maximum after a change of the actor's stats. */
export function clampVitals(scene: GameScene, actor: Actor): void {
  const { actorHp, actorMp } = scene.state;
  const stats = statsOf(scene, actor);
  actorHp[actor.id] = Math.min(stats.maxHp, ownValue(actorHp, actor.id) ?? stats.maxHp);
  actorMp[actor.id] = Math.min(stats.maxMp, ownValue(actorMp, actor.id) ?? stats.maxMp);
  const fighter = fighterOf(scene, actor);
  if (!fighter) return;
  fighter.stats = stats;
  fighter.hp = Math.min(stats.maxHp, fighter.hp);
  fighter.mp = Math.min(stats.maxMp, fighter.mp);
}
