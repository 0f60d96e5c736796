import { snapToPixels } from "../../../figures/solid/camera";
import { childFrame, type Frame, mix, placeIn, type Vector } from "../../../figures/solid/vectors";
import { footStep, headFrame, SIDES, type Stage } from "../stage";

interface Build {
  readonly hips: number;
  readonly legSpread: number;
  /** Height of the shoulders above the hips, and their distance from the center. */
  readonly shoulders: readonly [up: number, out: number];
  readonly head: readonly [up: number, ahead: number];
  /** Distance of the fists from the center, and their height above the ground. */
  readonly fist: readonly [out: number, up: number];
}

export interface HulkLimb {
  readonly side: 1 | -1;
  readonly start: Vector;
  readonly joint: Vector;
  readonly end: Vector;
}

export interface Stance {
  readonly torso: Frame;
  readonly head: Frame;
  readonly legs: readonly HulkLimb[];
  readonly arms: readonly HulkLimb[];
}

/**
 * Moves a heavy body on short legs. For an attack, the right fist rises behind the head and comes down. When
 * defeated, the body falls to its knees and then forward.
 */
export function poseHulk(stage: Stage, { hips, legSpread, shoulders, head, fist }: Build): Stance {
  const { pose, root, step, pixel, windUp } = stage;
  const down = pose.collapse;
  const striking = Math.max(0, pose.reach);
  const hipHeight = hips * (1 - down * 0.62) + pose.bob * 0.7 - (pose.squash < -0.45 && !down ? 1.6 : 0);
  const pelvis = snapToPixels(childFrame(root, [0, hipHeight, -down * 5]), pixel);
  const torso = childFrame(pelvis, [0, 0, 0], {
    x: 6 + striking * 1.8 + down * 62 - windUp * 20,
    y: striking * -4 - windUp * 16,
    z: step === undefined ? 0 : Math.sin(step * Math.PI * 2) * 4,
  });
  const [up, out] = shoulders;
  const isGuarding = pose.spread < -0.5;
  // A raised fist on the near side would hide the head, so it is farther back.
  const backFist = windUp * (8 + Math.max(0, -root.x[2]) * 9);
  const legs = SIDES.map((side): HulkLimb => {
    const [forward, raised] =
      step === undefined ? [pose.stride * 2 * side, 0] : footStep(step + (side > 0 ? 0 : 0.5), 3.6, 2.8);
    const start = placeIn(pelvis, [side * legSpread * 0.8, 0, 0]);
    const end = placeIn(root, [side * legSpread, raised + 1.6, forward - down * 7]);
    return {
      side,
      start,
      joint: placeIn({ ...root, origin: mix(start, end, 0.5) }, [side * 0.6, 0, 1.2]),
      end,
    };
  });
  // In the side view, one arm is in front of the body and one behind it. Otherwise the arms wouldn't stand out from
  // the body.
  const parted = root.z[0] ** 8 * (1 - down) * 4.4;
  const arms = SIDES.map((side): HulkLimb => {
    const start = placeIn(torso, [side * out, up, 0]);
    const swing = step === undefined ? -pose.stride * side * 1.6 : -Math.cos(step * Math.PI * 2) * side * 3.2;
    const blow = side < 0 ? striking : striking * 0.2;
    const raise = Math.max(0, pose.spread) * 9 + (side < 0 ? windUp * 8 + backFist : windUp * 4);
    const end = isGuarding
      ? placeIn(torso, [side * out * 0.5, up * 0.8, out * 0.9])
      : placeIn(root, [
          side * (fist[0] - blow * 0.5),
          Math.max(2, fist[1] * (1 - down * 0.7) + raise + blow * 0.9),
          2.4 + swing - side * parted + blow * 0.9 + down * 9 - (side < 0 ? backFist : 0),
        ]);
    return {
      side,
      start,
      joint: placeIn({ ...root, origin: mix(start, end, 0.5) }, [side * 1.6, 0, -2]),
      end,
    };
  });
  const neck = childFrame({ ...root, origin: placeIn(torso, [0, head[0], head[1]]) }, [0, 0, 0]);
  return { torso, head: headFrame(stage, neck, 8), legs, arms };
}
