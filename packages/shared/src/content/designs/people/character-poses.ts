import { wholePixels } from "../../starter/figures/whole-pixels";

/** How far a body and its limbs are from their resting position, in pixels. */
export interface CharacterPose {
  /** Raises the body; `crouch` lowers it. */
  readonly bob: number;
  readonly crouch: number;
  /** Leans the body forward, and the head a little farther. */
  readonly lean: number;
  readonly legA: number;
  readonly legB: number;
  readonly liftA: number;
  readonly liftB: number;
  readonly armA: number;
  readonly armB: number;
  /** How far the hands reach out and up. */
  readonly reach: number;
  readonly armLift: number;
}

const REST: CharacterPose = {
  bob: 0,
  crouch: 0,
  lean: 0,
  legA: 0,
  legB: 0,
  liftA: 0,
  liftB: 0,
  armA: 0,
  armB: 0,
  reach: 0,
  armLift: 0,
};

export const restPose = (): CharacterPose => ({ ...REST });

const TAU = Math.PI * 2;
const phaseOf = (frame: number, count: number) => (frame / Math.max(1, count)) * TAU;

export function walkPose(frame: number, count: number, running = false): CharacterPose {
  const phase = phaseOf(frame, count);
  const swing = Math.sin(phase);
  const rise = Math.cos(phase);
  const stride = running ? 5 : 3.2;
  const armStride = running ? 3.6 : 2.2;
  const lift = running ? 2.2 : 1.5;
  return {
    ...REST,
    bob: wholePixels(Math.abs(rise) * (running ? 1.6 : 1)),
    lean: running ? 2 : 0,
    legA: wholePixels(swing * stride),
    legB: wholePixels(-swing * stride),
    liftA: Math.max(0, wholePixels(rise * lift)),
    liftB: Math.max(0, wholePixels(-rise * lift)),
    armA: wholePixels(-swing * armStride),
    armB: wholePixels(swing * armStride),
  };
}

export const idlePose = (frame: number, count: number): CharacterPose => ({
  ...REST,
  bob: Math.sin(phaseOf(frame, count)) > 0.4 ? 1 : 0,
});

const arms = (swing: number) => ({ armA: swing, armB: swing });

/** The poses of all actions except walking and running, frame by frame. */
const ACTION_KEYFRAMES: Readonly<Record<string, readonly Partial<CharacterPose>[]>> = {
  attack: [
    { crouch: 1, lean: -1, armB: -3, reach: -2 },
    { crouch: -1, lean: 3, legA: 2, legB: -2, armB: 4, reach: 7 },
    { lean: 2, legA: 1, legB: -1, armB: 3, reach: 4 },
    { lean: 1, armB: 1, reach: 1 },
  ],
  cast: [
    { crouch: 2, armLift: 4 },
    { reach: 1, armLift: 9 },
    { bob: 1, reach: 2, armLift: 12 },
    { reach: 1, armLift: 8 },
  ],
  hurt: [
    { crouch: 3, lean: -3, ...arms(-3), reach: -3, armLift: 4 },
    { crouch: 1, lean: -1, ...arms(-1), reach: -1, armLift: 2 },
  ],
  defeat: [
    { crouch: 2, lean: 1, ...arms(-1) },
    { crouch: 6, lean: 2, ...arms(-2) },
    { crouch: 10, lean: 3, ...arms(-3) },
    { crouch: 12, lean: 3, ...arms(-3) },
  ],
  interact: [
    { lean: 1, reach: 2 },
    { crouch: 1, lean: 2, reach: 5 },
    { crouch: 1, lean: 2, reach: 5 },
    { lean: 1, reach: 2 },
  ],
  guard: [
    { crouch: 2, lean: -1, reach: 2, armLift: 7 },
    { bob: 1, crouch: 2, lean: -1, reach: 2, armLift: 8 },
  ],
  dodge: [
    { crouch: 4, lean: 4, ...arms(-2) },
    { crouch: 8, lean: 6, liftA: 3, liftB: 3, ...arms(-4) },
    { crouch: 3, lean: 2, liftA: 1, liftB: 1, ...arms(-1) },
  ],
};

/**
 * Returns a character's pose in one frame. Unknown actions return the resting pose. Frames past the end repeat the
 * last pose.
 */
export function characterPose(action: string, frame: number, count: number): CharacterPose {
  if (action === "idle") return idlePose(frame, count);
  if (action === "walk" || action === "run") return walkPose(frame, count, action === "run");
  const keyframes = Object.hasOwn(ACTION_KEYFRAMES, action) ? ACTION_KEYFRAMES[action]! : [];
  return { ...REST, ...keyframes[Math.min(Math.max(0, frame), keyframes.length - 1)] };
}
