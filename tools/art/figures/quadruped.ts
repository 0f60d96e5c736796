import { attackPhases } from "@halvane/shared/library/figures/action-phases";
import type { ImageBuffer } from "@halvane/shared/library/pictures/image-buffer";
import { INK, RAMPS, type RampName } from "../drawing/palette";
import type { PutPart } from "./figure";
import { type Heading, headingFrame } from "./heading";
import type { Part, Stamp, View } from "./render/part";
import { renderParts } from "./render/render";
import { project, snapToPixels, TOWARD_PLAYER, tipBack } from "./solid/camera";
import { childFrame, directionIn, dot, type Frame, placeIn, type Vector } from "./solid/vectors";

/** How a four-legged body moves in one frame. */
export interface BeastPose {
  readonly crouch: number;
  readonly forward: number;
  /** Nose up or down, in degrees, for the body and for the head. */
  readonly pitch: number;
  readonly headPitch: number;
  /** Each paw's step forward and height: front left, front right, back left, back right. */
  readonly paws: readonly (readonly [forward: number, height: number])[];
  readonly wag: number;
  /** 0 stands, 1 lies on its belly. */
  readonly sink: number;
  readonly eyes: "open" | "shut" | "fierce";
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
  sink: 0,
  eyes: "open",
};
const TURN = Math.PI * 2;

function trot(frame: number, count: number): BeastPose {
  const phase = frame / count;
  const paws = [0, 0.5, 0.55, 0.05].map((offset): [number, number] => {
    const step = (phase + offset) % 1;
    if (step < 0.5) return [3.4 * (1 - 4 * step), 0];
    return [-3.4 * Math.cos((step - 0.5) * TURN), 2.8 * Math.sin((step - 0.5) * TURN)];
  });
  return {
    ...STANDING,
    crouch: Math.cos(phase * TURN * 2) < -0.4 ? 1 : 0,
    paws,
    wag: Math.sin(phase * TURN) * 2.2,
  };
}

const LEAP: readonly BeastPose[] = [
  {
    ...STANDING,
    crouch: -3,
    forward: -2,
    pitch: 12,
    headPitch: -4,
    eyes: "fierce",
    paws: [
      [1, 0],
      [1, 0],
      [1, 0],
      [1, 0],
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
  const stage =
    struck < 0
      ? 0
      : struck < activeFrames.length
        ? 1 + Math.min(struck, 1)
        : 3 + (struck > activeFrames.length ? 1 : 0);
  const leap = LEAP[stage]!;
  return { ...leap, crouch: leap.crouch > 0 ? leap.crouch * height : leap.crouch };
}

/** The legs give way, and the chin comes to rest on the ground. */
function collapse(frame: number, count: number): BeastPose {
  const fallen = Math.min(1, frame / (count - 2));
  const spread = fallen * 4;
  return {
    ...STANDING,
    sink: fallen,
    headPitch: fallen * 16,
    paws: [
      [spread, 0],
      [spread, 0],
      [-spread, 0],
      [-spread, 0],
    ],
    eyes: "shut",
  };
}

const MOVES: Readonly<Record<string, (frame: number, count: number) => BeastPose>> = {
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

/** Drawings pinned to places of the head; they vanish when they look away. */
export interface BeastEye {
  readonly place: Vector;
  readonly looks: Vector;
}

export interface BeastSkeleton {
  readonly pose: BeastPose;
  readonly body: Frame;
  readonly head: Frame;
  readonly root: Frame;
  /** Hip and paw of each leg. */
  readonly legs: readonly { readonly id: string; readonly hip: Vector; readonly paw: Vector }[];
}

/** All that a new four-legged creature needs. */
export interface Beast {
  readonly height: number;
  readonly headPlace: Vector;
  /** Where the paws stand: front left, front right, back left, back right. */
  readonly stance: readonly (readonly [x: number, z: number])[];
  readonly eyes: readonly BeastEye[];
  readonly eyeRamp?: RampName;
  readonly eyesOn: readonly string[];
  readonly dress: (skeleton: BeastSkeleton, put: PutPart) => void;
}

const EYE_ROWS = { open: ["WK", "KK", "KK"], fierce: ["KK", "WK"], shut: ["..", "KK"] } as const;

function eyeStamps(beast: Beast, { head, pose }: BeastSkeleton, view: Omit<View, "zoom">): Stamp[] {
  const lit = beast.eyeRamp && RAMPS[beast.eyeRamp];
  const colors = lit ? { K: lit[3], W: lit[5] } : { K: INK, W: RAMPS.cream[5] };
  return beast.eyes
    .filter(({ looks }) => dot(directionIn(head, looks), TOWARD_PLAYER) >= 0.12)
    .map(({ place }) => {
      const [right, up] = project(placeIn(head, place));
      const rows = EYE_ROWS[pose.eyes];
      const x = view.originX + Math.round(right - 1);
      return {
        x,
        y: view.originY - Math.round(up) - (rows.length >> 1),
        rows,
        colors,
        onParts: beast.eyesOn,
      };
    });
}

function poseSkeleton(beast: Beast, pose: BeastPose, heading: Heading): BeastSkeleton {
  const root = childFrame(headingFrame(heading), [0, 0, pose.forward]);
  const [headX, headY, headZ] = beast.headPlace;
  const height = beast.height + pose.crouch - pose.sink * (beast.height - 4.6);
  const body = snapToPixels(childFrame(root, [0, height, 0], { x: pose.pitch }));
  const neck = childFrame(body, [headX, headY * (1 - pose.sink * 0.75), headZ], { x: pose.headPitch });
  const head = snapToPixels(tipBack(neck, 8));
  const legs = beast.stance.map(([x, z], index) => {
    const [forward, height] = pose.paws[index]!;
    return {
      id: `leg${index}`,
      hip: placeIn(body, [Math.sign(x) * Math.min(Math.abs(x), 4), -0.5, z * 0.85]),
      paw: placeIn(root, [x, height + 1.6, z + forward]),
    };
  });
  return { pose, body, head, root, legs };
}

export function drawBeast(
  beast: Beast,
  action: string,
  frame: number,
  count: number,
  heading: Heading,
  view: Omit<View, "zoom">,
): ImageBuffer {
  const skeleton = poseSkeleton(beast, MOVES[action]!(frame, count), heading);
  const parts: Part[] = [];
  beast.dress(skeleton, (id, place, ramp, solids, options) =>
    parts.push({ id, frame: place, ramp, solids, ...options }),
  );
  return renderParts(parts, { ...view, zoom: 1 }, eyeStamps(beast, skeleton, view));
}
