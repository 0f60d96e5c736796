import { snapToPixels } from "../../../figures/solid/camera";
import { childFrame, type Frame, mix, placeIn, type Vector } from "../../../figures/solid/vectors";
import { footStep, headFrame, type Stage } from "../stage";

/** Proportions of a four-legged body, in pixels. */
export interface Build {
  /**
   * Height of the back, half the distance between front and hind legs, and the distance between left and right legs.
   */
  readonly height: number;
  readonly length: number;
  readonly width: number;
  /** The center of the head, relative to the center of the body. */
  readonly neck: readonly [up: number, ahead: number];
}

/**
 * Shortens and widens a body that is seen from the front or behind. At its full length, it would rise behind the head
 * like a post.
 */
export function foreshortened<Breed extends Build>(breed: Breed, { root }: Stage): Breed {
  // Because of the fourth power, diagonal views hardly change.
  const toward = Math.max(0, root.z[2]) ** 4;
  const away = Math.max(0, -root.z[2]) ** 4;
  const [up, ahead] = breed.neck;
  return {
    ...breed,
    height: breed.height * (1 - away * 0.14),
    length: breed.length * (1 - toward * 0.34 - away * 0.5),
    width: breed.width * (1 + (toward + away) * 0.34),
    neck: [up + toward * 2.4, ahead * (1 - toward * 0.2 - away * 0.5)],
  };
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

/**
 * Moves a four-legged body: it trots, crouches before it leaps at its target, and lies flat with stretched legs when
 * defeated.
 */
export function poseQuadruped(stage: Stage, { height, length, width, neck }: Build): Gait {
  const { pose, root, step, pixel, windUp } = stage;
  const down = pose.collapse;
  const isLeaping = pose.reach > 6;
  const isCrouched = step === undefined && pose.squash < -0.25 && !down;
  const rise =
    height * (1 - down * 0.68) +
    pose.bob +
    (isLeaping ? 3 : 0) -
    (windUp ? height * 0.32 : isCrouched ? 1.6 : 0);
  const body = snapToPixels(
    childFrame(root, [0, rise, 0], { x: isLeaping ? -16 : windUp ? 20 : isCrouched ? 10 : 0 }),
    pixel,
  );
  const [up, ahead] = neck;
  const nape = childFrame(body, [0, up * (1 - down * 0.7), ahead + down * 1.5], { x: isLeaping ? 14 : 0 });
  const head = headFrame(stage, nape, 8 * (1 - down));
  const legs = CORNERS.map(([side, end], index): Leg => {
    const hip = placeIn(body, [side * width * 0.8, -0.6, end * length]);
    const [forward, raised] =
      step === undefined
        ? [isLeaping ? end * 4.5 : pose.stride * 1.5 * end + windUp * (end > 0 ? 5 : 2), isLeaping ? 2.6 : 0]
        : footStep(step + (side * end > 0 ? 0 : 0.5) + (end < 0 ? 0.05 : 0), 3.6, 2.8);
    const paw = placeIn(root, [
      side * width * (1 + down * 0.9 + windUp * 0.5),
      raised + 1.4,
      end * (length + down * 4.5) + forward + (end < 0 ? -0.6 : 0.4),
    ]);
    // Front legs are straight, and hind legs bend backwards.
    const bend = end > 0 ? 0.5 : -2.2;
    const joint = placeIn({ ...root, origin: mix(hip, paw, 0.52) }, [0, 0, bend * (1 - down)]);
    return { id: `leg${index}`, side, isFront: end > 0, hip, joint, paw };
  });
  return { body, head, legs };
}
