import { hitPushVector } from "@halvane/shared/combat/directions";
import { defaultAction } from "@halvane/shared/combat/skill-actions";
import { helpsAllies } from "@halvane/shared/combat/skill-targets";
import type { Actor } from "@halvane/shared/model/actors";
import type { AnimationClip } from "@halvane/shared/model/animations";
import type { Point } from "@halvane/shared/model/identifiers";
import type { Skill } from "@halvane/shared/model/skills";
import { directionVector } from "../../core/directions";
import type { EnemyVisual, EntitySprite, PlayerSwing } from "../../core/game-world";
import { BASIC_ATTACK } from "../../systems/battle/basic-attack";
import { clampToBattleground } from "../../systems/battle/battleground";
import { touchesFigure, touchingAttackBox } from "../../systems/battle/contact";
import {
  blastCircle,
  blastEffect,
  blastReach,
  castDelay,
  castDuration,
  hitsAroundTarget,
  REACH,
} from "../../systems/battle/skill-kinds";
import { isUninterruptible, stagger } from "../../systems/battle/stagger";
import { isWalledOff } from "../../systems/movement/walls";
import { inCancelWindow } from "../../visual/figures/clip-timing";
import { resolvedAction, usableSkill } from "../action-skills";
import { currentActor, setKeyOf } from "../actors";
import { shakeCamera } from "../camera";
import type { GameScene } from "../game-scene";
import { currentMap } from "../places";
import { stopForHit } from "./hit-stop";
import {
  bufferSkillPress,
  notifyWhyUnavailable,
  payForSkill,
  playPlayerSkill,
  readyAt,
} from "./player-actions";
import { takeCounterMultiplier } from "./player-defense";
import { showEffect } from "./skill-effects";
import { hitEnemy } from "./skill-hits";

type Stage = PlayerSwing["stage"];

const SWORD_ACTION = "sword-attack";
/** The animations of a combo's stages. */
export const SWORD_ACTIONS = [1, 2, 3].map((stage) => `${SWORD_ACTION}${stage}`);
export const LAST_STAGE = 3;
/** If a swing has no cancel windows, a press within this time after the swing continues the combo. */
const CHAIN_MS = 280;
const HEAVY_MULTIPLIER = 1.5;
const PUSH = { heavy: 1.6, durationMs: 110, ease: "Quad.easeOut" } as const;
const STOP_MS = { plain: 55, heavy: 90 } as const;
const SHAKE = { durationMs: 90, intensity: 0.003 } as const;

/** Attacks, or continues the combo shortly after a swing. */
export function attackOrContinueCombo(scene: GameScene): void {
  const { comboChainUntil, lastComboStage } = scene.world;
  const chains = scene.time.now < comboChainUntil && lastComboStage < LAST_STAGE;
  performPrimaryAttack(scene, chains ? ((lastComboStage + 1) as Stage) : 1);
}

/** Attacks with the melee skill. A combo has up to three stages, if the character has animations for them. */
export function performPrimaryAttack(scene: GameScene, wantedStage: Stage = 1): void {
  const { world } = scene;
  const actor = currentActor(scene);
  const chosen = resolvedAction(scene, actor, "melee")?.skill;
  const skill = usableSkill(scene, actor, "melee") ?? basicAttack(scene, actor) ?? chosen;
  if (!skill) return;
  const setKey = setKeyOf(scene, actor);
  const base = defaultAction(skill);
  let stage = wantedStage;
  let action = SWORD_ACTIONS.includes(base) && stage > 1 ? `${SWORD_ACTION}${stage}` : base;
  if (stage > 1 && !(setKey && world.animations?.clip(setKey, action, world.playerDirection))) {
    stage = 1;
    action = base;
  }
  world.comboQueued = false;
  if (bufferSkillPress(scene, actor, skill, "attack") || !payForSkill(scene, skill)) return;
  if (chosen && skill !== chosen) notifyWhyUnavailable(scene, actor, chosen);
  strike(scene, skill, action, stage);
}

/** Performs an attack whose cost has been paid. */
export function strike(scene: GameScene, skill: Skill, action: string, stage: Stage = 1): void {
  const { world } = scene;
  const clip = playPlayerSkill(scene, action, skill);
  if (!clip) {
    strikeWithoutClip(scene, skill);
    return;
  }
  const release = releaseOf(scene, skill, clip);
  world.playerSwing = {
    skill,
    clip,
    stage,
    lastFrameIndex: -1,
    hitTargetIds: new Set(),
    ...(release && { release }),
  };
}

/**
 * The basic attack for heroes without a usable skill, who could otherwise never win a battle. Followers without
 * skills use it too.
 */
function basicAttack(scene: GameScene, actor: Actor): Skill | undefined {
  if (!scene.world.combat || usableSkill(scene, actor, "ranged")) return undefined;
  return scene.partyAi.defaultAttack(actor) ?? BASIC_ATTACK.get("attack");
}

/** Hits with an attack that has no animation. */
function strikeWithoutClip(scene: GameScene, skill: Skill): void {
  const { world, time } = scene;
  const release = releaseOf(scene, skill, undefined);
  world.actionLockedUntil = time.now + castDuration(undefined);
  if (release) time.delayedCall(release.atMs - time.now, () => applyRelease(scene, skill, release));
}

/**
 * Updates the current swing once a frame: hits the enemies that the frame's attack box touches, and continues the
 * combo.
 */
export function updatePlayerSwing(scene: GameScene): void {
  const { world } = scene;
  const { playerSwing: swing, player } = world;
  if (!swing || !player) return;
  const shown = world.animations?.currentClipFrame(player);
  const superseded = shown !== undefined && shown.clip.id !== swing.clip.id;
  if (!shown || superseded || !player.anims.isPlaying) {
    // If the animation is shorter than the cast time, the paid skill still takes effect.
    if (!superseded) triggerRelease(scene, swing);
    endSwing(scene, swing, superseded);
    return;
  }
  swing.lastFrameIndex = shown.index;
  if (world.comboQueued && canChainAt(scene, swing, shown.index)) {
    continueCombo(scene, swing);
    return;
  }
  if (swing.release && scene.time.now >= swing.release.atMs) triggerRelease(scene, swing);
  if (helpsAllies(swing.skill)) return;
  if (!world.combat) {
    const touches = (figure: EntitySprite) =>
      touchingAttackBox(world, shown.frame, player, figure) !== undefined;
    const struckId = swing.hitTargetIds.size === 0 && provoke(scene, player, touches);
    if (struckId) swing.hitTargetIds.add(struckId);
    return;
  }
  for (const enemy of world.enemyVisuals) {
    const { combatant, object } = enemy;
    if (!combatant.alive || swing.hitTargetIds.has(combatant.id)) continue;
    const box = touchingAttackBox(world, shown.frame, player, object);
    if (!box) continue;
    swing.hitTargetIds.add(combatant.id);
    applyHit(scene, enemy, swing.skill, box.damageMultiplier);
  }
}

/** Outside of battle, starts the battle of an event that the attack hits. Returns the event's id. */
function provoke(
  scene: GameScene,
  player: EntitySprite,
  touches: (figure: EntitySprite) => boolean,
): string | undefined {
  const map = currentMap(scene);
  return scene.eventSystem.triggers.provoke((figure) => touches(figure) && !isWalledOff(map, player, figure));
}

/** Starts the next attack of a combo, in the direction that the player holds. */
function continueCombo(scene: GameScene, { stage }: PlayerSwing): void {
  scene.movement.turn();
  performPrimaryAttack(scene, (stage + 1) as Stage);
}

/**
 * Whether the next attack of the combo can start in this frame. An early press waits for the skill's cooldown while
 * the cancel window is open.
 */
function canChainAt(scene: GameScene, swing: PlayerSwing, frameIndex: number): boolean {
  const { clip, skill, stage, release } = swing;
  if (stage === LAST_STAGE || release || scene.world.busy || !inCancelWindow(clip, frameIndex)) return false;
  return scene.time.now >= readyAt(scene, currentActor(scene), skill);
}

function endSwing(scene: GameScene, swing: PlayerSwing, superseded: boolean): void {
  const { world } = scene;
  const { clip, stage } = swing;
  const chainsAfterwards = clip.cancelWindows.length === 0;
  const goesOn = !superseded && world.comboQueued && stage < LAST_STAGE && !world.busy && chainsAfterwards;
  world.playerSwing = undefined;
  world.comboQueued = false;
  world.lastComboStage = stage;
  if (chainsAfterwards) world.comboChainUntil = scene.time.now + CHAIN_MS;
  if (goesOn) continueCombo(scene, swing);
}

/** Applies a hit to an enemy. If the hit does damage, it also causes threat, knockback, stagger and hit stop. */
function applyHit(scene: GameScene, enemy: EnemyVisual, skill: Skill, boxMultiplier: number): void {
  const { world, battle } = scene;
  const { player, combat } = world;
  const attacker = combat?.combatants[0];
  if (!player || !combat || !attacker) return;
  const counter = takeCounterMultiplier(scene);
  const heavy = boxMultiplier >= HEAVY_MULTIPLIER || counter > 1;
  const basePower = Math.round(skill.basePower * boxMultiplier * counter);
  const result = hitEnemy(scene, attacker, enemy, { ...skill, basePower }, counter > 1);
  if (result.amount === 0) return;
  battle.addThreat(enemy, world.controlledActorId, result.amount);
  if (!result.defeated && !isUninterruptible(enemy)) pushBack(scene, enemy, player, skill, heavy);
  stagger(enemy, combat.timeMs, skill, heavy ? HEAVY_MULTIPLIER : 1);
  stopForHit(scene, heavy ? STOP_MS.heavy : STOP_MS.plain);
  if (heavy) shakeCamera(scene, SHAKE.durationMs, SHAKE.intensity);
}

function pushBack(
  scene: GameScene,
  { object }: EnemyVisual,
  player: EntitySprite,
  skill: Skill,
  heavy: boolean,
): void {
  const distance = skill.knockback * (heavy ? PUSH.heavy : 1);
  if (distance <= 0) return;
  const push = hitPushVector(skill, player, object, directionVector(scene.world.playerDirection));
  const place = clampToBattleground(scene, scene.world, {
    x: object.x + push.x * distance,
    y: object.y + push.y * distance,
  });
  scene.tweens.add({
    targets: object,
    ...place,
    duration: PUSH.durationMs,
    ease: PUSH.ease,
  });
}

function releaseOf(scene: GameScene, skill: Skill, clip?: AnimationClip): PlayerSwing["release"] {
  const { partyAi, world, time } = scene;
  const { player, controlledActorId } = world;
  const atMs = time.now + castDelay(skill, clip);
  if (helpsAllies(skill)) {
    const ally = skill.target === "self" ? undefined : partyAi.mostInjuredAlly();
    return { atMs, allyId: ally?.actorId ?? controlledActorId };
  }
  if (!player || !hitsAroundTarget(clip, skill)) return undefined;
  const reach = {
    shape: "circle",
    x: player.x,
    y: player.y,
    radius: blastReach(skill) + REACH.slack,
  } as const;
  if (!world.combat) return { atMs, reach };
  // Without an enemy in range, only the animation plays.
  const enemy = partyAi.nearestAliveEnemy(player.x, player.y);
  if (!enemy) return undefined;
  const { x, y } = enemy.object;
  return touchesFigure(world, reach, enemy.object) ? { atMs, blastPoint: { x, y } } : undefined;
}

function triggerRelease(scene: GameScene, swing: PlayerSwing): void {
  const { release, skill } = swing;
  delete swing.release;
  if (release) applyRelease(scene, skill, release);
}

function applyRelease(scene: GameScene, skill: Skill, release: NonNullable<PlayerSwing["release"]>): void {
  const { world, followers } = scene;
  const { player } = world;
  if ("allyId" in release) {
    followers.helpAlly(currentActor(scene), skill, release.allyId);
  } else if ("blastPoint" in release) {
    if (world.combat) explode(scene, skill, release.blastPoint);
  } else if (player) {
    provoke(scene, player, (figure) => touchesFigure(world, release.reach, figure));
  }
}

function explode(scene: GameScene, skill: Skill, { x, y }: Point): void {
  const circle = blastCircle(skill, { x, y });
  showEffect(scene, ...blastEffect(skill, circle));
  for (const enemy of scene.world.enemyVisuals) {
    const { combatant, object } = enemy;
    if (combatant.alive && touchesFigure(scene.world, circle, object)) applyHit(scene, enemy, skill, 1);
  }
}
