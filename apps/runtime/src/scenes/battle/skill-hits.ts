import type { Combatant } from "@halvane/shared/combat/combatants";
import { type DamageResult, dealDamage } from "@halvane/shared/combat/damage";
import { applySkillStatuses } from "@halvane/shared/combat/statuses";
import type { Point } from "@halvane/shared/model/identifiers";
import { ownValue } from "@halvane/shared/model/own-value";
import type { Skill } from "@halvane/shared/model/skills";
import { restartStatusTimes } from "../../core/actor-statuses";
import { DEFAULT_EFFECTS } from "../../core/default-effects";
import type { EnemyVisual } from "../../core/game-world";
import type { GameScene } from "../game-scene";
import { showImmunity } from "./floating-numbers";
import { showEnemyHit, showPartyHit } from "./hit-feedback";
import { guardAgainst, rewardParry } from "./player-defense";
import { showEffect } from "./skill-effects";

const EFFECT_ABOVE_FEET_PIXELS = 18;

/**
 * Applies a party member's hit to an enemy. If a follower's hit does no damage, it inflicts no status and shows at
 * most the word "Immune".
 */
export function hitEnemy(
  scene: GameScene,
  attacker: Combatant,
  enemy: EnemyVisual,
  skill: Skill,
  isCountered = false,
): DamageResult {
  const { combat, controlledActorId } = scene.world;
  const { combatant, object } = enemy;
  const { timeMs } = combat!;
  const isProtected = combatant.invulnerableUntilMs > timeMs;
  const result = dealDamage(attacker, combatant, skill, timeMs, scene.dependencies.random);
  const isFollower = attacker.id !== controlledActorId;
  if (isFollower) scene.battle.addThreat(enemy, attacker.id, result.amount);
  if (!isFollower || result.amount > 0) {
    showEnemyHit(scene, enemy, skill, attacker.id, result, isCountered);
    if (!isProtected) inflictSkillStatuses(scene, combatant, skill);
  }
  if (result.effectiveness === "immune") showImmunity(scene, object);
  return result;
}

/**
 * Applies an enemy's hit to the controlled character, who may guard. `shot` is the projectile's position, if the hit
 * comes from one.
 */
export function hitPlayer(scene: GameScene, enemy: EnemyVisual, skill: Skill, shot?: Readonly<Point>): void {
  const { player, combat } = scene.world;
  const leader = combat?.combatants[0];
  if (!player || !leader) return;
  const { x, y } = shot ?? enemy.object;
  const { guard, hit } = guardAgainst(scene, skill, { x: x - player.x, y: y - player.y });
  if (guard === "parry") {
    rewardParry(scene, shot ? undefined : enemy);
    return;
  }
  const isDodged = leader.invulnerableUntilMs > combat.timeMs;
  const result = dealDamage(enemy.combatant, leader, hit, combat.timeMs, scene.dependencies.random);
  const { impact } = DEFAULT_EFFECTS;
  showEffect(scene, skill.effectAssetId ?? impact, player.x, player.y - EFFECT_ABOVE_FEET_PIXELS);
  if (!isDodged) inflictSkillStatuses(scene, leader, skill);
  showPartyHit(scene, player, result, guard === "block");
}

/**
 * Inflicts a skill's statuses. Those of party members are also stored in the state, so that they can outlast the
 * battle.
 */
export function inflictSkillStatuses({ state, bundle }: GameScene, target: Combatant, skill: Skill): void {
  if (skill.statusEffectIds.length === 0 || !target.alive) return;
  const added = applySkillStatuses(target, skill, bundle.database.statusEffects).map(({ id }) => id);
  if (target.team !== "party") return;
  restartStatusTimes(state, target.id, skill.statusEffectIds);
  if (added.length === 0) return;
  const known = ownValue(state.actorStatusEffectIds, target.id) ?? [];
  state.actorStatusEffectIds[target.id] = [...known, ...added.filter((id) => !known.includes(id))];
}
