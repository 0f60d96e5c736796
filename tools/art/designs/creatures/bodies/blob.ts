/*
 * Builds the blob from a ball and a tapering tip, cut flat at the base, and returns the frame and
 * points of its face and back.
 */
import { ball, cutWhere, rod } from "../../../figures/solid/solids";
import { childFrame, placeIn } from "../../../figures/solid/vectors";
import type { DrawBody } from "../stage";

/** One soft mass that hops, and melts into a puddle. */
export const paintBlob: DrawBody = ({ metrics, pose, root, mass }) => {
  // At full collapse without squash this is 0.45, so the width grows by 27% and the height shrinks
  // to 0.55 * 0.4 = 22%.
  const squash = 0.35 * pose.squash + 0.45 * pose.collapse;
  const width = metrics.halfWidth * 1.08 * (1 + squash * 0.6);
  const height = metrics.height * 0.74 * (1 - squash) * (1 - 0.6 * pose.collapse);
  // The cut below lies as far under the center as the center is above the root, so the flat base
  // stays on the ground. A negative bob counts as 0 and can't sink it.
  const body = childFrame(root, [0, Math.max(0, pose.bob) + height * 0.72, 0]);
  const tip = height * (1.25 - pose.collapse * 0.3);
  mass(
    "head",
    body,
    [
      ball(0, 0, 0, width, height, width * 0.92),
      rod([0, height * 0.6, -width * 0.1], [0, tip, -width * 0.38], width * 0.42, width * 0.1),
      cutWhere((_x, y) => y + height * 0.72),
    ],
    { blend: 4, group: "body", isCalm: true },
  );
  return {
    head: body,
    headRadius: Math.min(width, height),
    eyes: { apart: 0.42, up: 0.16 },
    back: [0.5, -0.2, -0.8].map((z) => placeIn(body, [0, height * (0.95 - Math.abs(z) * 0.5), z * width])),
  };
};
