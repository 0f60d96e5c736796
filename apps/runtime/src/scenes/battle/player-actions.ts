import type { Combatant } from "@halvane/shared/combat/combatants";
import type { DamageResult } from "@halvane/shared/combat/damage";
import type { Actor } from "@halvane/shared/model/actors";
import type { AnimationClip } from "@halvane/shared/model/animations";
import type { Skill } from "@halvane/shared/model/skills";
import type { EnemyVisual } from "../../core/game-world";
import { totalDuration } from "../../visual/figures/clip-timing";
import { currentActor, setKeyOf } from "../actors";
import type { GameScene } from "../game-scene";

/** Plays a clip of the controlled character from its start and locks further actions for its length. */
export function playPlayerAction(scene: GameScene, action: string, skill?: Skill): AnimationClip | undefined {
  const { world } = scene;
  const setKey = setKeyOf(scene, currentActor(scene));
  if (!world.player || !setKey) return undefined;
  const clip = world.animations?.play(world.player, setKey, action, world.playerDirection, true, skill);
  if (clip) world.actionLockedUntil = scene.time.now + totalDuration(clip);
  return clip;
}

// Attacks and skills of the controlled character do nothing yet.

export function performPrimaryAttack(_scene: GameScene, _stage: 1 | 2 | 3 = 1): void {}

/** Ends when the blow has been struck. */
export async function forceSkill(_scene: GameScene, _actor: Actor, _skillId: string): Promise<void> {}

export function updatePlayerSwing(_scene: GameScene): void {}

export function performRangedSkill(_scene: GameScene): void {}

export function applySkill(
  _scene: GameScene,
  _attacker: Combatant,
  _target: Combatant,
  _skill: Skill,
  _enemy?: EnemyVisual,
  _activated = false,
): DamageResult | undefined {
  return undefined;
}

export function inflictSkillStatuses(_scene: GameScene, _target: Combatant, _skill: Skill): void {}
