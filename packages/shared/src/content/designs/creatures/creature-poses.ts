import type { CreatureBody } from "./creature-design";

/** How a creature's body differs from its resting shape. */
export interface CreaturePose {
  /** How far the body rises, in pixels. */
  readonly bob: number;
  /** Flattens the body, or stretches it when negative: about -1 to 1. */
  readonly squash: number;
  /** How far the body leans forward, in pixels. */
  readonly lean: number;
  /** How much farther the body moves in a lunge. */
  readonly reach: number;
  /** How far the legs swing. For bodies without legs: the phase of the cycle, 0 to 1. */
  readonly stride: number;
  readonly lift: number;
  /** 0 is standing, 1 is collapsed on the ground. */
  readonly collapse: number;
  /** Opens wings and tendrils: about -1 to 1. */
  readonly spread: number;
  /** How far apart a swarm flies, around 0.5. */
  readonly scatter: number;
}

const REST: CreaturePose = {
  bob: 0,
  squash: 0,
  lean: 0,
  stride: 0,
  lift: 0,
  reach: 0,
  collapse: 0,
  spread: 0,
  scatter: 0.5,
};

export const creatureRestPose = (): CreaturePose => ({ ...REST });

const TAU = Math.PI * 2;
const phaseOf = (frame: number, count: number) => (count <= 0 ? 0 : frame / count);

/**
 * One moment of a gait. `phase` runs from 0 to 1 in each cycle, `swing` is its sine, and `doubled` the sine at twice
 * the frequency.
 */
interface Moment {
  readonly phase: number;
  readonly swing: number;
  readonly doubled: number;
  readonly running: boolean;
  readonly gain: number;
}

const GAITS: Readonly<Record<CreatureBody, (moment: Moment) => Partial<CreaturePose>>> = {
  blob({ swing, gain }) {
    const hop = Math.abs(swing);
    return { bob: hop * 3.5 * gain, squash: (2 * hop - 1) * 0.8, lean: swing * 0.6 };
  },
  quadruped: ({ swing, doubled, running, gain }) => ({
    stride: swing * gain,
    lift: Math.max(0, doubled) * (running ? 0.9 : 0.5),
    bob: Math.abs(doubled) * 0.9 * gain,
    lean: running ? 2 : 0.8,
  }),
  flyer: ({ phase, doubled, running, gain }) => ({
    spread: doubled,
    bob: Math.sin(2 * TAU * phase + Math.PI / 2) * 1.6 * gain,
    lean: running ? 2.5 : 1,
  }),
  crawler: ({ swing, doubled, gain }) => ({
    stride: swing * 0.8 * gain,
    lift: Math.abs(doubled) * 0.7,
    bob: Math.abs(doubled) * 0.4,
    squash: doubled * 0.15,
  }),
  serpent: ({ phase, swing }) => ({ stride: phase, bob: Math.abs(swing) * 0.5, lean: 1 }),
  hulk: ({ swing, doubled, gain }) => ({
    stride: swing * 0.7 * gain,
    lift: Math.max(0, doubled) * 0.35,
    bob: -Math.abs(doubled) * 1.4 * gain,
    squash: -Math.abs(doubled) * 0.3,
    lean: 1.5,
  }),
  swarm: ({ phase, swing, doubled, gain }) => ({
    scatter: 0.5 + swing * 0.35 * gain,
    stride: phase,
    bob: Math.abs(doubled) * 1.2,
  }),
  floater: ({ phase, swing, gain }) => ({
    bob: swing * 2 * gain,
    spread: Math.sin(TAU * phase - Math.PI / 3),
    stride: phase,
    squash: swing * 0.25,
  }),
};

export function gaitPose(body: CreatureBody, frame: number, count: number, running: boolean): CreaturePose {
  const phase = phaseOf(frame, count);
  const swing = Math.sin(TAU * phase);
  const doubled = Math.sin(2 * TAU * phase);
  return { ...REST, ...GAITS[body]({ phase, swing, doubled, running, gain: running ? 1.5 : 1 }) };
}

export function idleCreaturePose(body: CreatureBody, frame: number, count: number): CreaturePose {
  const phase = phaseOf(frame, count);
  const breath = Math.sin(TAU * phase);
  return {
    ...REST,
    bob: breath * (body === "flyer" || body === "floater" ? 1.6 : 0.5),
    squash: breath * 0.18,
    spread: breath * (body === "flyer" ? 0.8 : 0.3),
    scatter: 0.5 + breath * 0.15,
    stride: body === "serpent" || body === "swarm" ? phase : breath * 0.15,
  };
}

/** The poses of all actions except walking and running, frame by frame. */
export const CREATURE_KEYFRAMES: Readonly<Record<string, readonly Partial<CreaturePose>[]>> = {
  attack: [
    { lean: -2, squash: -0.3, stride: -0.6 },
    { lean: 1, reach: 4, squash: 0.4, stride: 0.9, lift: 0.5 },
    { lean: 3, reach: 8, squash: 0.2, stride: 1, lift: 0.3 },
    { lean: 0.5, reach: 2, squash: -0.1, stride: 0.2 },
  ],
  cast: [
    { squash: -0.2, bob: -0.5 },
    { squash: 0.3, bob: 1.5, spread: 0.6 },
    { squash: 0.5, bob: 2.5, spread: 1 },
    { squash: 0.1, bob: 1, spread: 0.4 },
  ],
  guard: [
    { squash: -0.6, bob: -1.5, spread: -0.8, lean: -1 },
    { squash: -0.5, bob: -1, spread: -0.7, lean: -1 },
  ],
  dodge: [
    { squash: 0.4, bob: 2, lean: -2, spread: 0.5 },
    { squash: -0.2, bob: 3, lean: 3, spread: 0.2 },
    { squash: -0.4, bob: 0.5, lean: 1 },
  ],
  hurt: [
    { lean: -3, squash: -0.4, bob: 1, spread: 0.8 },
    { lean: -1.5, squash: -0.2, spread: 0.4 },
  ],
  defeat: [
    { collapse: 0.15, lean: -2, squash: -0.3 },
    { collapse: 0.45, lean: -1, squash: -0.6 },
    { collapse: 0.75, squash: -0.8 },
    { collapse: 1, squash: -1 },
  ],
  interact: [
    { lean: 1, squash: -0.2 },
    { lean: 3, squash: -0.4, bob: -1 },
    { lean: 3, squash: -0.4, bob: -1 },
    { lean: 1, squash: -0.1 },
  ],
};

/**
 * Returns a creature's pose in one frame. Unknown actions return the resting pose. Frames past the end repeat the
 * last pose.
 */
export function creaturePose(body: CreatureBody, action: string, frame: number, count: number): CreaturePose {
  if (action === "idle") return idleCreaturePose(body, frame, count);
  if (action === "walk" || action === "run") return gaitPose(body, frame, count, action === "run");
  const keyframes = Object.hasOwn(CREATURE_KEYFRAMES, action) ? CREATURE_KEYFRAMES[action]! : [];
  return { ...REST, ...keyframes[Math.min(Math.max(0, frame), keyframes.length - 1)] };
}
