import type { Vector } from "../solid/vectors";
import { type Action, pose } from "./pose";

const TURN = Math.PI * 2;

interface Step {
  readonly forward: number;
  readonly height: number;
  readonly toe: number;
}

/** One foot: half of the loop on the ground, sliding back under the body, half in the air. */
function stepOf(phase: number, stride: number, raise: number): Step {
  const part = ((phase % 1) + 1) % 1;
  if (part < 0.5) return { forward: stride * (1 - 4 * part), height: 0, toe: 0 };
  const air = (part - 0.5) * TURN;
  return {
    forward: -stride * Math.cos(air),
    height: raise * Math.sin(air),
    toe: 25 * (1 - (part - 0.5) * 3),
  };
}

interface Gait {
  readonly stride: number;
  readonly raise: number;
  readonly lean: number;
  readonly twist: number;
  readonly nod: number;
  readonly lift: number;
  readonly toeTurn: number;
  readonly footSpread: number;
  readonly footBack: number;
  readonly hand: Vector;
  readonly armSwing: number;
  /** The body sinks when the feet are apart; in a run it also leaves the ground in between. */
  readonly bounce: number;
}

const gait =
  (g: Gait): Action =>
  (frame, count) => {
    const phase = frame / count;
    const left = stepOf(phase, g.stride, g.raise);
    const right = stepOf(phase + 0.5, g.stride, g.raise);
    const swing = Math.cos(phase * TURN);
    const [x, y, z] = g.hand;
    const handHeight = y + Math.abs(swing) * 1.5;
    return pose({
      bob: Math.abs(swing) > 0.8 ? -1 : Math.abs(swing) < 0.6 ? g.bounce : 0,
      lean: g.lean,
      twist: swing * g.twist,
      nod: g.nod,
      leftFoot: [g.footSpread, left.height, left.forward - g.footBack],
      rightFoot: [-g.footSpread, right.height, right.forward - g.footBack],
      leftToe: left.toe * g.toeTurn,
      rightToe: right.toe * g.toeTurn,
      leftHand: [x, handHeight, z - swing * g.armSwing],
      rightHand: [-x, handHeight, z + swing * g.armSwing],
      sway: Math.sin(phase * TURN * 2) * 0.6,
      lift: g.lift,
    });
  };

export const walk = gait({
  stride: 5.4,
  raise: 3.2,
  lean: 3,
  twist: 9,
  nod: 0,
  lift: 0.45,
  toeTurn: 1,
  footSpread: 2.9,
  footBack: 0,
  hand: [8, 1.4, 1],
  armSwing: 6,
  bounce: 0,
});

export const run = gait({
  stride: 7,
  raise: 5.5,
  lean: 13,
  twist: 14,
  nod: -6,
  lift: 1,
  toeTurn: 1.6,
  footSpread: 2.6,
  footBack: 1,
  hand: [7, 5, 1.5],
  armSwing: 6.5,
  bounce: 1,
});

/** Breathing: one pixel down and up. Nothing else needs to move. */
export const idle: Action = (frame, count) => {
  const phase = frame / count;
  return pose({ bob: phase < 0.5 ? 0 : -1, sway: Math.sin(phase * Math.PI) * 0.5 });
};

/** The same steps with stretched-out arms and a hanging head. */
export const shamble: Action = (frame, count) => {
  const steps = walk(frame, count);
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
