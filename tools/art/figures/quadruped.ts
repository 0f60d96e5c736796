import type { ImageBuffer } from "@halvane/shared/pixels/image-buffer";
import { INK, RAMPS, type RampName } from "../drawing/palette";
import type { PutPart } from "./figure";
import { type Heading, headingFrame } from "./heading";
import { BEAST_MOVES, type BeastPose } from "./poses/beast-moves";
import type { Part, Stamp, View } from "./render/part";
import { renderParts } from "./render/render";
import { project, snapToPixels, TOWARD_PLAYER, tipBack } from "./solid/camera";
import { childFrame, directionIn, dot, type Frame, placeIn, type Vector } from "./solid/vectors";

/** An eye drawn by hand, attached to a point of the head. It is hidden when it faces away. */
interface BeastEye {
  readonly place: Vector;
  readonly looks: Vector;
}

export interface BeastSkeleton {
  readonly pose: BeastPose;
  readonly body: Frame;
  readonly head: Frame;
  readonly root: Frame;
  readonly legs: readonly { readonly id: string; readonly hip: Vector; readonly paw: Vector }[];
}

/** The shape and proportions of a four-legged creature. */
export interface Beast {
  readonly height: number;
  readonly headPlace: Vector;
  /** The tip of the muzzle, relative to the center of the head. */
  readonly mouth: Vector;
  /** Height of the body's center when it lies on its side. */
  readonly lyingHeight: number;
  /** Positions of the paws: front left, front right, back left, back right. */
  readonly stance: readonly (readonly [x: number, z: number])[];
  readonly eyes: readonly BeastEye[];
  readonly eyeRamp?: RampName;
  readonly eyesOn: readonly string[];
  readonly dress: (skeleton: BeastSkeleton, put: PutPart) => void;
}

const EYE_ROWS = {
  open: ["WK", "KK", "KK"],
  fierce: ["KK", "WK"],
  shut: ["..", "KK"],
  gone: [],
} as const;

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

/**
 * How far a falling body turns, in degrees, for each heading. It ends up across the screen, because a body that
 * points toward or away from the player would be unreadable.
 */
export const TURN_TO_LIE = [-75, -38, 0, 38, -100, -38, 0, 38] as const;

function poseSkeleton(beast: Beast, pose: BeastPose, heading: Heading): BeastSkeleton {
  const fallen = Math.min(1, pose.fall / 60);
  const root = childFrame(headingFrame(heading), [0, 0, pose.forward], {
    y: TURN_TO_LIE[heading] * fallen,
  });
  const height = beast.height + pose.crouch + (beast.lyingHeight - beast.height) * fallen;
  const body = snapToPixels(childFrame(root, [0, height, 0], { x: pose.pitch }));
  const [aside, up, ahead] = beast.headPlace;
  // After a fall, the chin rests on the ground in front of the body.
  const neck = childFrame(body, [aside, up * (1 - fallen) + 1.4 * fallen, ahead + 3 * fallen], {
    x: pose.headPitch,
  });
  const head = snapToPixels(tipBack(neck, 8));
  const legs = beast.stance.map(([x, z], index) => {
    const [forward, raised] = pose.paws[index]!;
    return {
      id: `leg${index}`,
      hip: placeIn(body, [Math.sign(x) * Math.min(Math.abs(x), 4), -0.5, z * 0.85]),
      paw: placeIn(root, [x * (1 + 0.2 * fallen), raised + 1.6, z * (1 + 0.5 * fallen) + forward]),
    };
  });
  return { pose, body, head, root, legs };
}

/** Position of the mouth, which animals use instead of hands. */
export const mouthOf = (
  beast: Beast,
  action: string,
  frame: number,
  count: number,
  heading: Heading,
): Vector => placeIn(poseSkeleton(beast, BEAST_MOVES[action]!(frame, count), heading).head, beast.mouth);

export function drawBeast(
  beast: Beast,
  action: string,
  frame: number,
  count: number,
  heading: Heading,
  view: Omit<View, "zoom">,
): ImageBuffer {
  const skeleton = poseSkeleton(beast, BEAST_MOVES[action]!(frame, count), heading);
  const parts: Part[] = [];
  beast.dress(skeleton, (id, place, ramp, solids, options) =>
    parts.push({ id, frame: place, ramp, solids, ...options }),
  );
  return renderParts(parts, { ...view, zoom: 1 }, eyeStamps(beast, skeleton, view));
}
