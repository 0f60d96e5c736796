import type { Vector } from "../solid/vectors";
import { type Action, pose } from "./pose";

const TURN = Math.PI * 2;

interface Step {
  readonly forward: number;
  readonly height: number;
  readonly toe: number;
}

interface Gait {
  /**
   * Distance traveled per loop in pixels. Feet on the ground slide back at the same speed, so that they don't seem to
   * skate.
   */
  readonly distance: number;
  /** How far a foot moves forward and back. */
  readonly reach: number;
  readonly raise: number;
  readonly lean: number;
  readonly twist: number;
  readonly nod: number;
  readonly lift: number;
  readonly footSpread: number;
  readonly hand: Vector;
  readonly armSwing: number;
  /** Heights of the body during a step: it sinks onto the leg and is pushed up again. */
  readonly bounce: readonly number[];
}

/** The position of one foot. It lands with the heel, moves back with the ground, pushes off and swings forward. */
export function stepOf(
  phase: number,
  { distance, reach, raise }: Pick<Gait, "distance" | "reach" | "raise">,
): Step {
  const part = ((phase % 1) + 1) % 1;
  const standing = (2 * reach) / distance;
  if (part < standing) {
    const place = part / standing;
    return { forward: reach * (1 - 2 * place), height: 0, toe: place < 0.1 ? -18 : place > 0.8 ? 24 : 0 };
  }
  const swing = (part - standing) / (1 - standing);
  return {
    forward: -reach * Math.cos(swing ** 1.3 * Math.PI),
    height: raise * Math.sin(swing ** 0.8 * Math.PI),
    toe: 50 - swing * 75,
  };
}

const gait =
  (g: Gait): Action =>
  (frame, count) => {
    const phase = frame / count;
    const left = stepOf(phase, g);
    const right = stepOf(phase + 0.5, g);
    const swing = Math.cos(phase * TURN);
    const [x, y, z] = g.hand;
    const handHeight = y + Math.abs(swing) * 1.5;
    const step = (phase * 2) % 1;
    return pose({
      bob: g.bounce[Math.floor(step * g.bounce.length + 1e-6)]!,
      lean: g.lean,
      twist: swing * g.twist,
      nod: g.nod,
      leftFoot: [g.footSpread, left.height, left.forward],
      rightFoot: [-g.footSpread, right.height, right.forward],
      leftToe: left.toe,
      rightToe: right.toe,
      leftHand: [x, handHeight, z - swing * g.armSwing],
      rightHand: [-x, handHeight, z + swing * g.armSwing],
      sway: Math.sin(phase * TURN * 2) * 0.6,
      lift: g.lift,
    });
  };

/** A slow walk for villagers and calm enemies: about 60 pixels per second, 0.6 s per loop. */
export const stroll = gait({
  distance: 36,
  reach: 7,
  raise: 3.2,
  lean: 3,
  twist: 10,
  nod: 0,
  lift: 0.35,
  footSpread: 2.9,
  hand: [8, 1.4, 1],
  armSwing: 6,
  bounce: [-1, -1, 0],
});

/** The heroes' normal, brisk pace: 130 pixels per second, 0.68 s per loop. */
export const walk = gait({
  distance: 88,
  reach: 9.5,
  raise: 4.4,
  lean: 7,
  twist: 14,
  nod: -2,
  lift: 0.6,
  footSpread: 3.3,
  hand: [7.6, 2.6, 1.4],
  armSwing: 7.5,
  bounce: [-1, -2, 0, 1],
});

/** A run of 188 pixels per second, with the same loop length as a walk. */
export const run = gait({
  distance: 128,
  reach: 11,
  raise: 8,
  lean: 16,
  twist: 20,
  nod: -8,
  lift: 1.1,
  footSpread: 3.2,
  hand: [6.8, 6, 1.6],
  armSwing: 8,
  bounce: [-1, -2, 1, 2],
});

/** Breathing: the body moves one pixel down and up. */
export const idle: Action = (frame, count) => {
  const phase = frame / count;
  return pose({ bob: phase < 0.5 ? 0 : -1, sway: Math.sin(phase * Math.PI) * 0.5 });
};

/** A walk with stretched-out arms and a hanging head. */
export const shamble: Action = (frame, count) => {
  const steps = stroll(frame, count);
  const swing = Math.cos((frame / count) * TURN);
  return pose(
    {
      lean: 10,
      nod: 4,
      tip: swing * 5,
      leftHand: [5.5, 8.6 + swing, 8],
      rightHand: [-5.5, 7 - swing, 7.4],
      twist: swing * 5,
    },
    steps,
  );
};

export const shambleIdle: Action = (frame, count) => {
  const steps = idle(frame, count);
  return pose({ lean: 8, nod: 4, tip: 5, leftHand: [7, 3.4, 5.4], rightHand: [-7, 2.4, 5] }, steps);
};
