import { mix, type Vector } from "../solid/vectors";

export type EyeMood = "open" | "shut" | "hurt" | "happy";
export type HeldThing = "potion" | "book" | "bandage" | "remedy" | "plank";

/** The bright arc that a swing leaves in the air. */
export interface SwingArc {
  /** Degrees from straight ahead, positive toward the left hand. The arc grows from `from` to `to`. */
  readonly from: number;
  readonly to: number;
  /** Rotates the arc: 0 is horizontal, 90 vertical. */
  readonly roll?: number;
  /** Whether to draw three scratches instead of a blade's arc. */
  readonly isClawed?: boolean;
}

/** A burst of rays where an attack hits, with the distances at which the rays start and end. */
export interface Burst {
  readonly at: "shield" | "head" | "ground";
  readonly from: number;
  readonly to: number;
}

/**
 * Positions of hands and feet, from which elbows and knees are calculated. In pixels: +x is the figure's left, +z is
 * forward. Hands are relative to the hip, feet to the ground.
 */
export interface Pose {
  /** Raises the whole body. Only use whole pixels, or heads would shimmer. */
  readonly bob: number;
  readonly forward: number;
  /** Shift toward the figure's left. */
  readonly aside: number;
  readonly lean: number;
  /** How far the upper body leans to its right, in degrees. */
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
  /** Direction of the weapon. */
  readonly blade: Vector;
  /** How far cloth and hair are blown back, and how far they sway sideways. */
  readonly lift: number;
  readonly sway: number;
  /** How far the body has tipped over, in degrees. */
  readonly fall: number;
  /** Rotation of a forward roll over the shoulders, in degrees. */
  readonly roll: number;
  /** How far the upper body turns aside when seen from behind, in degrees. Otherwise it would hide the bow or gun. */
  readonly aiming: number;
  /**
   * Turns the upper body in side views, in degrees, so that the near arm moves back and doesn't hide the body. The
   * first value applies if the right arm is near, the second if the left arm is near. Negative values move the far
   * arm back instead.
   */
  readonly opening: readonly [right: number, left: number];
  /** How far the bow string is pulled, from 0 to 1. The arrow is visible while `hasArrow` is set. */
  readonly draw: number;
  /** Radius of the magic light in the hands or at the staff. */
  readonly magic: number;
  /** Radius of the magic circle on the ground. */
  readonly circle: number;
  readonly eyes: EyeMood;
  readonly hasArrow: boolean;
  /** Length of the streak behind a shot arrow, in front of the bow. */
  readonly shot: number;
  readonly arc?: SwingArc;
  readonly burst?: Burst;
  /** A streak of light along the weapon: start and end, as distances from the right hand. */
  readonly streak?: readonly [from: number, to: number];
  readonly held?: HeldThing;
  /** Turns the body into light: 1 keeps its shape, 2 is a column. */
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

/**
 * Interpolates between two poses. Values that can't be interpolated, such as eyes and held objects, come from the
 * nearer pose.
 */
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

/** Returns the pose of a frame, for any number of frames, so that sheets can have any number of columns. */
export type Action = (frame: number, count: number) => Pose;

/** Interpolates evenly from the first pose to the last. */
export const through =
  (...poses: readonly Pose[]): Action =>
  (frame, count) => {
    const place = count > 1 ? (frame / (count - 1)) * (poses.length - 1) : 0;
    const index = Math.min(Math.floor(place), poses.length - 2);
    return index < 0 ? poses[0]! : between(poses[index]!, poses[index + 1]!, place - index);
  };

/** Interpolates through the poses and back to the first, as a seamless loop. */
export const cycle =
  (...poses: readonly Pose[]): Action =>
  (frame, count) => {
    const place = (frame / count) * poses.length;
    const index = Math.floor(place);
    return between(poses[index]!, poses[(index + 1) % poses.length]!, place - index);
  };
