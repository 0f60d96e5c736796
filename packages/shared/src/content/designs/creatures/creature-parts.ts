/*
 * Places a creature's head, chest and mouth for one pose, and converts them to the anchor names
 * that human characters use. `creatureParts` combines metrics, view and pose into a stance and
 * hands it to the body's function in `BODIES`; `creatureAnchors` then renames the result. Y grows
 * downward, so heights are subtracted from `groundY`. Nothing is rounded here, so callers get
 * fractions of pixels.
 */
import type { VisualDirection } from "../../../model/directions";
import { HUMANOID_ORIGIN_X, HUMANOID_ORIGIN_Y } from "../../starter/pictures/starter-sizes";
import type { Anchors, OriginOptions } from "../people/character-anchors";
import { viewOf } from "../people/views";
import type { CreatureBody, CreatureDesign } from "./creature-design";
import { type CreatureMetrics, creatureMetrics } from "./creature-metrics";
import type { CreaturePose } from "./creature-poses";

/** Positions of the head, the main body and the mouth, where attacks and spells start. */
export interface CreatureParts {
  readonly headX: number;
  readonly headY: number;
  readonly chestX: number;
  readonly chestY: number;
  readonly mouthX: number;
  readonly mouthY: number;
}

interface Stance {
  readonly pose: CreaturePose;
  readonly metrics: CreatureMetrics;
  /** 1 faces right on the screen, -1 left, 0 toward or away from the player. */
  readonly facing: -1 | 0 | 1;
  /** The horizontal center of the body, without and with the lunge. */
  readonly x: number;
  /**
   * The blob uses `x` and the other bodies use this, so `reach` doesn't move a blob.
   */
  readonly lungedX: number;
  readonly groundY: number;
}

const TAU = Math.PI * 2;

/** A round head on a body. The mouth is at its front, a little below the center. */
const withHead = (
  { facing }: Stance,
  chest: readonly [x: number, y: number],
  head: readonly [x: number, y: number],
  headRadius: number,
): CreatureParts => ({
  headX: head[0],
  headY: head[1],
  chestX: chest[0],
  chestY: chest[1],
  mouthX: head[0] + facing * headRadius,
  mouthY: head[1] + 0.3 * headRadius,
});

/**
 * The record type requires an entry for each creature body, so a new body doesn't compile until
 * its parts are placed here.
 */
const BODIES: Readonly<Record<CreatureBody, (stance: Stance) => CreatureParts>> = {
  blob({ pose, metrics, facing, x, groundY }) {
    // A positive squash makes the blob taller and narrower, by at most 35 % when squash is 1. Its
    // center is half its height above the ground, so it keeps standing on the ground while it
    // changes shape, unless it bobs.
    const squash = 0.35 * pose.squash;
    const halfHeight = metrics.height * (1 + squash) * (1 - 0.7 * pose.collapse);
    const y = groundY - halfHeight - pose.bob;
    return {
      headX: x,
      headY: y - 0.35 * halfHeight,
      chestX: x,
      chestY: y,
      mouthX: x + 0.7 * facing * metrics.halfWidth * (1 - squash),
      mouthY: y,
    };
  },
  quadruped(stance) {
    const { pose, metrics, facing, lungedX, groundY } = stance;
    const y = groundY - metrics.height - 4 - pose.bob + 8 * pose.collapse;
    const halfLength = metrics.halfWidth * (1 - 0.2 * pose.collapse);
    const halfHeight = 0.62 * metrics.height * (1 + 0.2 * pose.squash);
    const headX = lungedX + 0.95 * facing * halfLength;
    // Seen from the front or back, the head is drawn lower than the body's center; from the side
    // it is higher. A medium body at rest has a half height of 6.82, so the head is 3.41 below or
    // about 1.7 above.
    const headY = y + (facing === 0 ? 0.5 : -0.25) * halfHeight + 3 * pose.collapse;
    return withHead(stance, [lungedX, y], [headX, headY], 0.46 * metrics.halfWidth);
  },
  flyer(stance) {
    const { pose, metrics, lungedX, groundY } = stance;
    const hover = metrics.hover * (1 - pose.collapse);
    // Collapse counts twice, so the remaining hover shrinks with the square of (1 - collapse). For
    // a medium flyer at 0.5, `hover` is 6 and y is -6 - 9 + 3 = -12: only 3 of the 12 pixels of
    // hover are left.
    const y = groundY - hover - metrics.height - pose.bob + pose.collapse * hover;
    const headY = y - 0.9 * 0.7 * metrics.height;
    return withHead(stance, [lungedX, y], [lungedX, headY], 0.62 * metrics.halfWidth);
  },
  crawler(stance) {
    const { pose, metrics, facing, lungedX, groundY } = stance;
    const y = groundY - metrics.height - 2 - pose.bob + 6 * pose.collapse;
    const halfLength = metrics.halfWidth * (1 + 0.15 * pose.squash);
    const headY = y + (facing === 0 ? 0.5 * 0.6 * metrics.height : 0);
    return withHead(stance, [lungedX, y], [lungedX + facing * halfLength, headY], 0.42 * halfLength);
  },
  serpent(stance) {
    const { pose, metrics, facing, lungedX, groundY } = stance;
    const { halfWidth } = metrics;
    const rise = 1.7 * metrics.height * (1 - 0.8 * pose.collapse);
    // Here `stride` is the phase of the cycle, not a leg swing. The body sways by up to 4.2 pixels
    // seen from the front or back, and by 65 % of that from the side.
    const x = lungedX + 4.2 * Math.sin(TAU * pose.stride) * (1 - 0.35 * Math.abs(facing));
    // The second value keeps the head from sinking into the ground. For a fully collapsed medium
    // serpent without bob, the first gives -2 - 3.4 = -5.4 and the second -5.92, so the higher
    // position, -5.92, wins.
    const y = Math.min(groundY - 2 - rise - pose.bob, groundY - 0.82 * halfWidth - 1);
    const headRadius = 0.62 * halfWidth;
    return withHead(stance, [x, y], [x + 0.6 * facing * headRadius, y - 0.4 * headRadius], headRadius);
  },
  hulk({ pose, metrics, facing, lungedX, groundY }) {
    // At full collapse, the shoulders keep 35 % of their height: 7.7 of 22 pixels for a medium
    // hulk.
    const shoulderY = groundY - metrics.height * (1 - 0.65 * pose.collapse) - pose.bob;
    const halfWidth = metrics.halfWidth * (1 + 0.12 * pose.squash);
    const headRadius = 0.34 * halfWidth;
    return {
      headX: lungedX + 0.4 * facing * headRadius,
      headY: shoulderY - 0.5 * headRadius + 4 * pose.collapse,
      chestX: lungedX,
      chestY: shoulderY + 4,
      mouthX: lungedX + facing * halfWidth,
      mouthY: shoulderY + 4,
    };
  },
  /** All positions are those of the swarm's leader. */
  swarm({ pose, metrics, facing, lungedX, groundY }) {
    const { halfWidth, height } = metrics;
    // As in the serpent, the smaller y wins, which keeps the leader above the ground. It already
    // applies at rest: -5 against -5.25 for a medium swarm. The chest below ignores bob and
    // collapse.
    const y = Math.min(
      groundY - height - pose.bob + 6 * pose.collapse,
      groundY - 0.85 * 1.25 * halfWidth - 1,
    );
    return {
      headX: lungedX,
      headY: y,
      chestX: lungedX,
      chestY: groundY - height,
      mouthX: lungedX + facing * halfWidth,
      mouthY: y,
    };
  },
  floater({ pose, metrics, facing, lungedX, groundY }) {
    // The belly is the top reference point and the chest hangs below it. Collapse removes the
    // hover but not the height, so a fallen floater's belly is still `height` above the ground.
    const bellY = groundY - metrics.hover * (1 - pose.collapse) - metrics.height - pose.bob;
    const halfWidth = metrics.halfWidth * (1 - 0.25 * pose.squash);
    const halfHeight = 0.55 * metrics.height * (1 + 0.3 * pose.squash);
    return {
      headX: lungedX,
      headY: bellY,
      chestX: lungedX,
      chestY: bellY + halfHeight,
      mouthX: lungedX + 0.6 * facing * halfWidth,
      mouthY: bellY + halfHeight,
    };
  },
};

export function creatureParts(
  design: CreatureDesign,
  direction: VisualDirection,
  pose: CreaturePose,
  { originX = HUMANOID_ORIGIN_X, originY = HUMANOID_ORIGIN_Y }: OriginOptions = {},
): CreatureParts {
  return BODIES[design.body]({
    pose,
    metrics: creatureMetrics(design),
    facing: viewOf(direction).facing,
    x: originX + pose.lean,
    lungedX: originX + pose.lean + pose.reach,
    groundY: originY,
  });
}

export function creatureAnchors(
  design: CreatureDesign,
  direction: VisualDirection,
  pose: CreaturePose,
  options: OriginOptions = {},
): Anchors {
  const { headX, headY, chestX, chestY, mouthX, mouthY } = creatureParts(design, direction, pose, options);
  const chest = { x: chestX, y: chestY };
  // Creatures have no hands, so whatever is attached to the main hand goes to the mouth and the
  // off hand shares the chest. The feet stay at the origin even when the body leans or lunges, and
  // must use the same default origin as `creatureParts`.
  return {
    "main-hand": { x: mouthX, y: mouthY },
    "off-hand": chest,
    head: { x: headX, y: headY },
    chest,
    center: chest,
    feet: { x: options.originX ?? HUMANOID_ORIGIN_X, y: options.originY ?? HUMANOID_ORIGIN_Y },
  };
}
