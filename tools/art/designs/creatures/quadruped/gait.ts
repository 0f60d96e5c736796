import { snapToPixels } from "../../../figures/solid/camera";
import { childFrame, type Frame, mix, placeIn, type Vector } from "../../../figures/solid/vectors";
import { footStep, headFrame, type Stage } from "../stage";

/** How a four-legged body is built, in pixels. */
export interface Build {
  /** Height of the back above the ground, half the distance between the legs, and how far apart they stand. */
  readonly height: number;
  readonly length: number;
  readonly width: number;
  /** The middle of the head from the middle of the body. */
  readonly neck: readonly [up: number, ahead: number];
}

export interface Leg {
  readonly id: string;
  readonly side: 1 | -1;
  readonly isFront: boolean;
  readonly hip: Vector;
  readonly joint: Vector;
  readonly paw: Vector;
}

export interface Gait {
  readonly body: Frame;
  readonly head: Frame;
  readonly legs: readonly Leg[];
}

const CORNERS = [
  [1, 1],
  [-1, 1],
  [1, -1],
  [-1, -1],
] as const;

/** Trots, leaps at its prey, and in the end lies flat with its legs stretched out. */
export function poseQuadruped(stage: Stage, { height, length, width, neck }: Build): Gait {
  const { pose, root, step, pixel } = stage;
  const down = pose.collapse;
  const isLeaping = pose.reach > 6;
  const isCrouched = step === undefined && pose.squash < -0.25 && !down;
  const rise = height * (1 - down * 0.68) + pose.bob + (isLeaping ? 3 : 0) - (isCrouched ? 1.6 : 0);
  const body = snapToPixels(
    childFrame(root, [0, rise, 0], { x: isLeaping ? -16 : isCrouched ? 10 : 0 }),
    pixel,
  );
  const [up, ahead] = neck;
  const nape = childFrame(body, [0, up * (1 - down * 0.7), ahead + down * 1.5], { x: isLeaping ? 14 : 0 });
  const head = headFrame(stage, nape, 8 * (1 - down));
  const legs = CORNERS.map(([side, end], index): Leg => {
    const hip = placeIn(body, [side * width * 0.8, -0.6, end * length]);
    const [forward, raised] =
      step === undefined
        ? [isLeaping ? end * 4.5 : pose.stride * 1.5 * end, isLeaping ? 2.6 : 0]
        : footStep(step + (side * end > 0 ? 0 : 0.5) + (end < 0 ? 0.05 : 0), 3.6, 2.8);
    const paw = placeIn(root, [
      side * width * (1 + down * 0.9),
      raised + 1.4,
      end * (length + down * 4.5) + forward + (end < 0 ? -0.6 : 0.4),
    ]);
    // Forelegs are straight; hind legs have their heel behind them.
    const bend = end > 0 ? 0.5 : -2.2;
    const joint = placeIn({ ...root, origin: mix(hip, paw, 0.52) }, [0, 0, bend * (1 - down)]);
    return { id: `leg${index}`, side, isFront: end > 0, hip, joint, paw };
  });
  return { body, head, legs };
}
