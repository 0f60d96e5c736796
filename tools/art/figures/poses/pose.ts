import { mix, type Vector } from "../solid/vectors";

export type EyeMood = "open" | "shut" | "hurt" | "happy";
export type HeldThing = "potion" | "book" | "bandage" | "remedy" | "plank";

/** The bright arc that a swing leaves behind. */
export interface SwingArc {
  /** Degrees from straight ahead, positive toward the left hand; the arc grows from the first to the second. */
  readonly from: number;
  readonly to: number;
  /** Rolls the arc: 0 lies flat, 90 stands upright. */
  readonly roll?: number;
  /** Three scratches instead of one blade's arc. */
  readonly isClawed?: boolean;
}

/** Where a blow hits something, and how far from there its rays begin and end. */
export interface Burst {
  readonly at: "shield" | "head" | "ground";
  readonly from: number;
  readonly to: number;
}

/**
 * Where hands and feet are; elbows and knees follow. Units are pixels, +x is the figure's left, +z ahead.
 * Hands are measured from the hip, feet from the ground.
 */
export interface Pose {
  /** Moves the whole body up; whole pixels only, or heads would shimmer. */
  readonly bob: number;
  readonly forward: number;
  /** Toward the figure's left. */
  readonly aside: number;
  readonly lean: number;
  /** Degrees that the upper body leans to its right. */
  readonly bank: number;
  readonly twist: number;
  readonly nod: number;
  readonly tip: number;
  readonly leftHand: Vector;
  readonly rightHand: Vector;
  readonly leftFoot: Vector;
  readonly rightFoot: Vector;
  readonly leftToe: number;
  readonly rightToe: number;
  /** Where the weapon points. */
  readonly blade: Vector;
  /** How far cloth and hair trail, and how far they sway sideways. */
  readonly lift: number;
  readonly sway: number;
  /** Degrees that the body has tipped over. */
  readonly fall: number;
  /** Degrees of a roll forward over the shoulders. */
  readonly roll: number;
  /** Degrees that the upper body turns aside when it is seen from behind, or it would hide what it aims with. */
  readonly aiming: number;
  /**
   * Degrees that the near arm is turned further back when it is seen from the side, or it would hang before the body: the
   * right one's, the left one's. Below 0 the far arm goes back in its place.
   */
  readonly opening: readonly [right: number, left: number];
  /** 0 to 1: how far the bow string is pulled; the arrow is on it while `hasArrow`. */
  readonly draw: number;
  /** Radius of the light gathered in the hands or at the staff. */
  readonly magic: number;
  /** Radius of the circle of light on the ground. */
  readonly circle: number;
  readonly eyes: EyeMood;
  readonly hasArrow: boolean;
  /** The length of the line that a shot arrow leaves ahead of the bow. */
  readonly shot: number;
  readonly arc?: SwingArc;
  readonly burst?: Burst;
  /** A line of light along the weapon, from and to so far from the right hand. */
  readonly streak?: readonly [from: number, to: number];
  readonly held?: HeldThing;
  /** The body turns into light: 1 a shape of light, 2 a mere column. */
  readonly ghost?: 1 | 2;
}

export const REST: Pose = {
  bob: 0,
  forward: 0,
  aside: 0,
  lean: 0,
  bank: 0,
  twist: 0,
  nod: 0,
  tip: 0,
  leftHand: [8.4, 0.6, 1.2],
  rightHand: [-8.4, 0.6, 1.2],
  leftFoot: [3.1, 0, 0],
  rightFoot: [-3.1, 0, 0],
  leftToe: 0,
  rightToe: 0,
  blade: [-0.3, -0.34, 0.88],
  lift: 0,
  sway: 0,
  fall: 0,
  roll: 0,
  aiming: 0,
  opening: [0, 0],
  draw: 0,
  magic: 0,
  circle: 0,
  eyes: "open",
  hasArrow: false,
  shot: 0,
};

export const pose = (changes: Partial<Pose>, base: Pose = REST): Pose => ({ ...base, ...changes });

const number = (a: number, b: number, share: number) => a + (b - a) * share;

/** Between two poses. What cannot be halfway, such as eyes and things in the hand, comes from the nearer one. */
export function between(a: Pose, b: Pose, share: number): Pose {
  const nearer = share < 0.5 ? a : b;
  return {
    ...nearer,
    bob: Math.round(number(a.bob, b.bob, share)),
    forward: number(a.forward, b.forward, share),
    aside: number(a.aside, b.aside, share),
    lean: number(a.lean, b.lean, share),
    bank: number(a.bank, b.bank, share),
    twist: number(a.twist, b.twist, share),
    nod: number(a.nod, b.nod, share),
    tip: number(a.tip, b.tip, share),
    leftHand: mix(a.leftHand, b.leftHand, share),
    rightHand: mix(a.rightHand, b.rightHand, share),
    leftFoot: mix(a.leftFoot, b.leftFoot, share),
    rightFoot: mix(a.rightFoot, b.rightFoot, share),
    leftToe: number(a.leftToe, b.leftToe, share),
    rightToe: number(a.rightToe, b.rightToe, share),
    blade: mix(a.blade, b.blade, share),
    lift: number(a.lift, b.lift, share),
    sway: number(a.sway, b.sway, share),
    fall: number(a.fall, b.fall, share),
    roll: number(a.roll, b.roll, share),
    aiming: number(a.aiming, b.aiming, share),
    opening: [number(a.opening[0], b.opening[0], share), number(a.opening[1], b.opening[1], share)],
    draw: number(a.draw, b.draw, share),
    magic: number(a.magic, b.magic, share),
    circle: number(a.circle, b.circle, share),
  };
}

/** An action gives the pose of any frame of any count, so that a sheet may have as many columns as it likes. */
export type Action = (frame: number, count: number) => Pose;

/** Passes through the poses at an even pace, from the first to the last. */
export const through =
  (...poses: readonly Pose[]): Action =>
  (frame, count) => {
    const place = count > 1 ? (frame / (count - 1)) * (poses.length - 1) : 0;
    const index = Math.min(Math.floor(place), poses.length - 2);
    return index < 0 ? poses[0]! : between(poses[index]!, poses[index + 1]!, place - index);
  };

/** Passes through the poses and back to the first, without a pause at the seam. */
export const cycle =
  (...poses: readonly Pose[]): Action =>
  (frame, count) => {
    const place = (frame / count) * poses.length;
    const index = Math.floor(place);
    return between(poses[index]!, poses[(index + 1) % poses.length]!, place - index);
  };
