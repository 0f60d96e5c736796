import { rod } from "../../../figures/solid/solids";
import { placeIn, type Vector } from "../../../figures/solid/vectors";
import { footStep, SIDES, type Stage } from "../stage";

interface JointedLegs {
  readonly pairs: number;
  /** Distance between the hips along the body, and how far the feet spread beyond them. */
  readonly spacing: number;
  readonly fan: number;
  /** How far hips, knees and feet are from the center, and the height of the knees. */
  readonly hip: number;
  readonly knee: readonly [side: number, height: number];
  readonly foot: number;
  readonly thickness: number;
  readonly isSteel?: boolean;
}

/**
 * Draws legs that step in turn. The first pair rises before an attack. When defeated, the creature lies on its back
 * with folded legs.
 */
export function drawJointedLegs(
  { pose, root, step, limb, put, windUp }: Stage,
  rise: number,
  { pairs, spacing, fan, hip, knee, foot, thickness, isSteel }: JointedLegs,
): void {
  const isOver = pose.collapse > 0.6;
  const sag = 1 - pose.collapse * 0.5;
  for (const side of SIDES) {
    for (let pair = 0; pair < pairs; pair++) {
      // Each pair reaches a little further than the previous one, so that all are visible from the front.
      const wide = pairs > 3 ? 0.74 + pair * 0.11 : 1;
      const along = ((pairs - 1) / 2 - pair) * spacing;
      const [forward, up] =
        step === undefined
          ? [
              pose.stride * 1.6 * (pair === 0 ? 1 : 0.3),
              pair === 0 ? Math.max(0, pose.reach) * 0.5 + windUp * 15 : 0,
            ]
          : footStep(step + (pair + (side < 0 ? 1 : 0)) * 0.5, 2.2, 2);
      const start = placeIn(root, [side * hip, rise, along]);
      const joint: Vector = placeIn(
        root,
        isOver
          ? [side * knee[0] * 0.9, rise + knee[1] * 0.55, along * 1.2]
          : [side * knee[0] * wide, rise + knee[1] * wide * sag + up * 0.6, along * fan + forward * 0.5],
      );
      const end: Vector = placeIn(
        root,
        isOver
          ? [side * knee[0] * 0.34, rise + knee[1] * 0.9 + 1.4, along]
          : [side * foot * wide, up + 0.7, along * fan * 1.3 + forward],
      );
      const id = `leg${side}${pair}`;
      const segments = [
        rod(start, joint, thickness, thickness * 0.9),
        rod(joint, end, thickness * 0.9, thickness * 0.5),
      ];
      limb(id, segments, { group: id, weight: 1.25 });
      if (isSteel)
        put(
          `${id}-joint`,
          { ...root, origin: joint },
          "night",
          [rod([-0.4, 0, 0], [0.4, 0, 0], thickness * 1.25)],
          { group: id },
        );
    }
  }
}
