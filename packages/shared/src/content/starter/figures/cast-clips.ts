/*
 * Turns the cast's table of actions and frame counts into animation clips, one for each action and
 * direction. Much of a clip's behavior is read from the action's name through the patterns below:
 * looping, footsteps, movement lock and whether it hits. `castClip` then combines the phases, hand
 * positions and boxes for each frame. A renamed or new action can therefore change how its clip
 * plays.
 */
import type { AnimationClip } from "../../../model/animations";
import {
  DIRECTION_ABBREVIATIONS,
  ENGINE_DIRECTIONS_8,
  type VisualDirection,
} from "../../../model/directions";
import { attackPhases, calmPhases } from "./action-phases";
import { actionWords, type CastMember, ILLUSTRATED_CAST } from "./cast";
import { bodyMeasure, castAttachments, castBodyBoxes, contactBox } from "./cast-geometry";
import { sheetHands } from "./cast-hands";

/**
 * Patterns without `^` match anywhere in the name, so "phase2-idle" and "shield-block" loop as
 * well.
 */
const LOOPING = /idle|^walk|^run|loop|aim|^guard|^channel|scout|block|advance|^magical-guard/;
const KEEPS_MOVING = /idle|^walk|^run/;
/** Melee attacks. Other attacks hit with a projectile or a spell. */
const MELEE = /attack|bash|lunge|leap/;
/**
 * Looked up by action alone, so "heavy-attack" counts 1.5 for every member that has it. Other
 * actions use 1.
 */
const DAMAGE_MULTIPLIERS: Readonly<Record<string, number>> = {
  "sword-attack3": 1.5,
  "charged-attack": 2,
  "heavy-attack": 1.5,
  "heavy-overhead-attack": 1.8,
  "phase2-attack2": 1.5,
};
/**
 * The second test removes names that contain "attack" but don't strike, such as
 * "charged-attack-prep" and "ranged-attack".
 */
const isMeleeAttack = (action: string) => MELEE.test(action) && !/prep|loop|ranged/.test(action);
/** Duration of each wind-up frame of an enemy, long enough for players to guard or dodge. */
const ENEMY_WIND_UP_MS = 220;

function frameDuration({ key }: CastMember, action: string): number {
  if (/idle/.test(action)) return key === "grave_warden" ? 180 : 120;
  return key === "grave_warden" ? 110 : 85;
}

/** Two footsteps per loop: one near the start, and one half a loop later. */
const isFootstep = (action: string, index: number, count: number) =>
  /^walk|^run|advance/.test(action) && (index === 1 || index === 1 + Math.floor(count / 2));

function castClip(
  member: CastMember,
  action: string,
  count: number,
  direction: VisualDirection,
): AnimationClip {
  const { key, name } = member;
  const body = bodyMeasure(key);
  const isDefeat = action === "defeat";
  const isMelee = isMeleeAttack(action);
  const phases = isMelee ? attackPhases(count) : calmPhases(count);
  const hasLongWindUp = member.isFoe === true && (isMelee || action === "release");
  // Sheets have a row per direction in the order of this list. With 6 frames, row 2 and index 1
  // give cell 2 × 6 + 1 = 13, and the hand positions must follow the same order.
  const row = ENGINE_DIRECTIONS_8.indexOf(direction);
  const hands = sheetHands(key, action);
  const frames = Array.from({ length: count }, (_, index) => {
    const isContact = phases.activeFrames.includes(index);
    // Once a defeated body is down, its frames get no boxes, so it can't be hit there.
    const isDown = isDefeat && phases.recoveryFrames.includes(index);
    return {
      frame: row * count + index,
      durationMs:
        hasLongWindUp && phases.startupFrames.includes(index)
          ? ENEMY_WIND_UP_MS
          : frameDuration(member, action),
      attachments: castAttachments(body, hands[row * count + index]!),
      boxes: isDown
        ? []
        : [
            ...castBodyBoxes(body),
            ...(isContact ? [contactBox(direction, body, DAMAGE_MULTIPLIERS[action] ?? 1)] : []),
          ],
      events: isFootstep(action, index, count) ? [{ type: "footstep" as const }] : [],
    };
  });
  // The cancel window covers the last two frames: 4 and 5 of a clip with 6.
  return {
    id: `${key}.${action}.${DIRECTION_ABBREVIATIONS[direction]}`,
    name: `${name} ${actionWords(action)} ${actionWords(direction)}`,
    assetId: `asset-sprite-${key}-${action}`,
    ownerId: key,
    action,
    direction,
    frames,
    loop: LOOPING.test(action),
    holdFinalFrame: isDefeat,
    movementLock: !KEEPS_MOVING.test(action) && action !== "defensive-advance",
    rotationLock: true,
    interruptible: true,
    phases,
    cancelWindows: [{ startFrame: count - 2, endFrame: count - 1 }],
    endBehavior: isDefeat ? "hold" : "idle",
    tags: [key, action, direction, "renaissance"],
  };
}

/** One clip for each action and direction of the cast, sheet by sheet. */
export const createCastClips = (): AnimationClip[] =>
  ILLUSTRATED_CAST.flatMap((member) =>
    Object.entries(member.actions).flatMap(([action, count]) =>
      ENGINE_DIRECTIONS_8.map((direction) => castClip(member, action, count, direction)),
    ),
  );
