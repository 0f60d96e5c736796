import { DEFAULT_SHOT } from "@halvane/shared/combat/skill-actions";
import { activateSkill } from "@halvane/shared/combat/skill-activation";
import { helpsAllies } from "@halvane/shared/combat/skill-targets";
import type { Actor } from "@halvane/shared/model/actors";
import type { AnimationClip } from "@halvane/shared/model/animations";
import { ownValue } from "@halvane/shared/model/own-value";
import type { Skill } from "@halvane/shared/model/skills";
import { failureText } from "../../core/failure-text";
import { t } from "../../core/runtime-text";
import type { QueuedAction } from "../../input/action-queue";
import { firstProjectile, totalDuration } from "../../visual/figures/clip-timing";
import { resolvedAction, usableSkill, whyUnavailable } from "../action-skills";
import { currentActor, nameOf, setKeyOf } from "../actors";
import type { GameScene } from "../game-scene";
import { updateHud } from "../hud";
import { bufferPress } from "../press-buffer";
import { vitalsOf } from "../vitals";
import { playActionSound } from "./battle-sounds";

const CAST_OUTLASTS_CLIP_MS = 250;

/** Plays an animation of the controlled character from its start and locks other actions until it ends. */
export function playPlayerAction(scene: GameScene, action: string, skill?: Skill): AnimationClip | undefined {
  const { world } = scene;
  const setKey = setKeyOf(scene, currentActor(scene));
  if (!world.player || !setKey) return undefined;
  const clip = world.animations?.play(world.player, setKey, action, world.playerDirection, true, skill);
  if (clip) world.actionLockedUntil = scene.time.now + totalDuration(clip);
  return clip;
}

/** Like `playPlayerAction`, with the skill's sound. */
export function playPlayerSkill(scene: GameScene, action: string, skill: Skill): AnimationClip | undefined {
  const clip = playPlayerAction(scene, action, skill);
  if (clip && scene.world.player) playActionSound(scene, clip, skill, scene.world.player);
  return clip;
}

/**
 * Pays a skill's cost. Attacks are free once the battle is over. If the skill can't be used now, shows the reason and
 * returns false.
 */
export function payForSkill(scene: GameScene, skill: Skill): boolean {
  const { world, state, ui } = scene;
  const actor = currentActor(scene);
  const { hp, mp } = vitalsOf(scene, actor);
  const user = { name: nameOf(scene, actor), alive: hp > 0, mp, cooldowns: cooldownsOf(scene, actor) };
  try {
    activateSkill(user, skill, scene.time.now);
  } catch (error) {
    ui.showToast(failureText(error) || "Cannot use this skill.", "error", { isBrief: true });
    return false;
  }
  // Players often press attack once too often, when the last enemy has already fallen.
  if (world.finishingBattle && !helpsAllies(skill)) return true;
  state.actorMp[actor.id] = user.mp;
  const fighter = world.combat?.combatants[0];
  if (fighter) fighter.mp = user.mp;
  updateHud(scene);
  return true;
}

/**
 * Each party member has separate cooldowns: after a switch, the new hero doesn't wait for the previous hero's skills.
 */
function cooldownsOf({ playerSkillCooldowns }: GameScene, { id }: Actor): Record<string, number> {
  let cooldowns = playerSkillCooldowns.get(id);
  if (!cooldowns) {
    cooldowns = {};
    playerSkillCooldowns.set(id, cooldowns);
  }
  return cooldowns;
}

export function performRangedSkill(scene: GameScene): void {
  const { world } = scene;
  const actor = currentActor(scene);
  const chosen = resolvedAction(scene, actor, "ranged")?.skill;
  const skill = usableSkill(scene, actor, "ranged") ?? chosen;
  if (!skill || !world.player) {
    scene.ui.showToast(
      t("game.combat.noDirectionalProjectile", "{name} has no directional projectile equipped.", {
        name: nameOf(scene, actor),
      }),
    );
    return;
  }
  if (bufferSkillPress(scene, actor, skill, "ranged") || !payForSkill(scene, skill)) return;
  if (chosen && skill !== chosen) notifyWhyUnavailable(scene, actor, chosen);
  shoot(scene, skill);
}

export function notifyWhyUnavailable(scene: GameScene, actor: Actor, chosen: Skill): void {
  const lack = whyUnavailable(scene, actor, chosen);
  if (lack) scene.ui.showToast(lack, "error", { isBrief: true });
}

/** Fires a ranged skill whose cost has been paid. */
export function shoot(scene: GameScene, skill: Skill): void {
  const { world } = scene;
  const clip = playPlayerSkill(scene, skill.animationAction ?? DEFAULT_SHOT, skill);
  if (clip && firstProjectile(clip)) {
    // The animation's own frame event starts the shot.
    const expiresAt = scene.time.now + totalDuration(clip) + CAST_OUTLASTS_CLIP_MS;
    world.playerCast = { skill, clipId: clip.id, spawned: false, expiresAt };
    return;
  }
  const { player } = world;
  scene.time.delayedCall(skill.castTimeMs, () => {
    if (player?.active) scene.shots.spawnPlayerProjectile(skill);
  });
}

/** The end of the skill's cooldown, on the scene clock. */
export function readyAt(scene: GameScene, actor: Actor, skill: Skill): number {
  return ownValue(cooldownsOf(scene, actor), skill.id) ?? 0;
}

export function bufferSkillPress(scene: GameScene, actor: Actor, skill: Skill, press: QueuedAction): boolean {
  return bufferPress(scene, readyAt(scene, actor, skill), press);
}
