/*
 * Computes the poses of four-legged bodies from a frame number and a frame count. drawBeast and
 * mouthOf look up a move in BEAST_MOVES by action name and build a skeleton from the BeastPose it
 * returns. Trotting and idling follow waves over the loop, while attacks and defeat pick whole
 * poses from LEAP and COLLAPSE without blending. No state is kept between frames.
 */
import { attackPhases } from "@halvane/shared/content/starter/figures/action-phases";
import { stepOf } from "./gaits";

/** The pose of a four-legged body in one frame. */
export interface BeastPose {
  /**
   * Added to the beast's height, so negative values lower the body. Paws are placed from the root
   * frame and don't follow.
   */
  readonly crouch: number;
  readonly forward: number;
  /** Pitch of the body and of the head in degrees. */
  readonly pitch: number;
  readonly headPitch: number;
  /** Step forward and height of each paw: front left, front right, back left, back right. */
  readonly paws: readonly (readonly [forward: number, height: number])[];
  readonly wag: number;
  /** 0 is standing, 60 is flat on the ground. */
  readonly fall: number;
  /**
   * Selects the rows in EYE_ROWS. "gone" has none, so no eye pixels are drawn.
   */
  readonly eyes: "open" | "shut" | "fierce" | "gone";
}

const STANDING: BeastPose = {
  crouch: 0,
  forward: 0,
  pitch: 0,
  headPitch: 0,
  paws: [
    [0, 0],
    [0, 0],
    [0, 0],
    [0, 0],
  ],
  wag: 0,
  fall: 0,
  eyes: "open",
};
const TURN = Math.PI * 2;

const TROT = { distance: 37, reach: 6.4, raise: 3.6 } as const;

function trot(frame: number, count: number): BeastPose {
  const phase = frame / count;
  // Diagonal paws move together, half a loop apart from the other pair. The back paw of each pair
  // is 5% of the loop ahead.
  const paws = [0, 0.5, 0.55, 0.05].map((offset): [number, number] => {
    const { forward, height } = stepOf(phase + offset, TROT);
    return [forward, height];
  });
  // The body sinks and rises twice per loop, once for each diagonal pair: in frame 3 of 8, step is
  // 0.75 and crouch is 1.
  const step = (phase * 2) % 1;
  return {
    ...STANDING,
    crouch: step < 0.3 ? -1 : step < 0.6 ? 0 : 1,
    pitch: Math.cos(phase * TURN * 2) * 3,
    paws,
    wag: Math.sin(phase * TURN) * 2.2,
  };
}

const LEAP: readonly BeastPose[] = [
  {
    ...STANDING,
    crouch: -4,
    forward: -7,
    pitch: 22,
    headPitch: -14,
    eyes: "fierce",
    paws: [
      [7, 0],
      [7, 0],
      [3, 0],
      [3, 0],
    ],
  },
  {
    ...STANDING,
    crouch: 3,
    forward: 4,
    pitch: -16,
    headPitch: 14,
    eyes: "fierce",
    paws: [
      [6, 7],
      [6, 6],
      [-4, 2],
      [-4, 2],
    ],
  },
  {
    ...STANDING,
    crouch: 1,
    forward: 7,
    pitch: 2,
    headPitch: 8,
    eyes: "fierce",
    paws: [
      [5, 1],
      [5, 2],
      [-4, 3],
      [-4, 3],
    ],
  },
  {
    ...STANDING,
    crouch: -2,
    forward: 5,
    pitch: 6,
    headPitch: 0,
    paws: [
      [2, 0],
      [2, 0],
      [0, 0],
      [0, 0],
    ],
  },
  { ...STANDING, forward: 2 },
];

function spring(frame: number, count: number, height: number): BeastPose {
  const { startupFrames, activeFrames } = attackPhases(count);
  const struck = frame - startupFrames.length;
  // The first active frame and the first frame after the active ones have a stage of their own.
  // With 2 startup and 2 active frames, frames 0 to 5 give stages 0, 0, 1, 2, 3 and 4.
  const stage =
    struck < 0
      ? 0
      : struck < activeFrames.length
        ? 1 + Math.min(struck, 1)
        : 3 + (struck > activeFrames.length ? 1 : 0);
  const leap = LEAP[stage]!;
  // Scales only heights above standing: 2.6 turns 3 into 7.8, while the crouches before and after
  // the jump keep their depth.
  return { ...leap, crouch: leap.crouch > 0 ? leap.crouch * height : leap.crouch };
}

/** The beast is thrown back, collapses, and stays on the ground with its legs apart. */
const COLLAPSE: readonly BeastPose[] = [
  {
    ...STANDING,
    forward: -2,
    pitch: -14,
    headPitch: -14,
    eyes: "shut",
    paws: [
      [2, 3],
      [2, 1],
      [0, 0],
      [0, 0],
    ],
  },
  {
    ...STANDING,
    crouch: -3,
    forward: -1,
    pitch: 12,
    headPitch: 18,
    eyes: "shut",
    paws: [
      [3, 0],
      [2, 0],
      [-1, 0],
      [-2, 0],
    ],
  },
  { ...STANDING, crouch: 1, pitch: 8, fall: 26, headPitch: 8, wag: 2, eyes: "shut" },
  { ...STANDING, fall: 60, headPitch: 4, wag: -2, eyes: "gone" },
  { ...STANDING, crouch: 1, fall: 54, headPitch: -4, wag: 1, eyes: "gone" },
  { ...STANDING, fall: 60, headPitch: 4, eyes: "gone" },
];
/**
 * Rounding keeps the first and last pose: 4 frames show poses 0, 2, 3 and 5. Count must be at
 * least 2, because it is divided by count - 1.
 */
const collapse = (frame: number, count: number): BeastPose =>
  COLLAPSE[Math.round((frame / (count - 1)) * (COLLAPSE.length - 1))]!;

/** Animations of beasts, by action name. */
export const BEAST_MOVES: Readonly<Record<string, (frame: number, count: number) => BeastPose>> = {
  idle: (frame, count) => ({
    ...STANDING,
    crouch: frame < count / 2 ? 0 : -1,
    wag: Math.sin((frame / count) * TURN) * 2.2,
    eyes: frame === count - 1 ? "shut" : "open",
  }),
  walk: trot,
  attack: (frame, count) => spring(frame, count, 1),
  lunge: (frame, count) => spring(frame, count, 0.4),
  leap: (frame, count) => spring(frame, count, 2.6),
  // Depends on the frame alone: the body starts 3 pixels back and returns by 1 per frame, and the
  // raised paw lands in frame 2.
  hurt: (frame) => ({
    ...STANDING,
    forward: frame - 3,
    pitch: -12 + frame * 4,
    headPitch: -10,
    eyes: "shut",
    paws: [
      [2, 2 - frame],
      [2, 0],
      [0, 0],
      [0, 0],
    ],
  }),
  defeat: collapse,
};
