/*
 * Builds a boxy machine on four legs from one body frame, whose height and tilt come from the
 * pose. The legs get the same height as the hull, so both sink together in a collapse. The arm's
 * points are worked out in the body frame first, and the pincers then hang from its tool end.
 */
import { snapToPixels } from "../../../figures/solid/camera";
import { ball, box, rod, tube } from "../../../figures/solid/solids";
import { childFrame, placeIn } from "../../../figures/solid/vectors";
import { drawLens } from "../machines";
import { ACCENT, type DrawBody, SIDES } from "../stage";
import { drawJointedLegs } from "./legs";

/** A tool box on four stilts, with a welding arm. */
export const paintWalker: DrawBody = (stage) => {
  const { mass, put, pose, root, pixel, windUp } = stage;
  const down = pose.collapse;
  const rise = 10.4 * (1 - down * 0.6) + pose.bob;
  const body = snapToPixels(
    childFrame(root, [0, rise, 0], { z: down * 16, x: windUp ? -20 : pose.reach > 2 ? 10 : 0 }),
    pixel,
  );
  drawJointedLegs(stage, rise, {
    pairs: 2,
    spacing: 8,
    fan: 1.4,
    hip: 5,
    knee: [10.4, 5.4 * (1 - down)],
    foot: 13.6,
    thickness: 1.5,
    isSteel: true,
  });
  mass("hull", body, [box([0, 0, 0], [5, 2.9, 5.4], 1)], { group: "hull" });
  put("stripe", body, "night", [box([0, -1.6, 0], [5.2, 0.9, 5.6], 0.9)], {
    group: "hull",
    // JavaScript's % keeps the sign, so adding 60, a multiple of 4, makes negative sums positive
    // without shifting the pattern. x + z = -2 gives 58 % 4 = 2 and is striped; 0 gives 0 and
    // isn't.
    paint: (x, _y, z) => (Math.abs(((x + z + 60) % 4) - 2) < 1 ? ACCENT : undefined),
  });
  mass("dome", body, [ball(0, 3.4, 0.6, 3.8, 3.2, 3.8)], { group: "dome", isCalm: true });
  drawLens(stage, "lens", body, [0, 4, 3.6], 2.3);
  put("lamp", body, ACCENT, [tube([6, 8], [1, 1], [0.7, 0.7], { z: -1, topZ: -1 })], {
    group: "lamp",
    light: 0.3,
  });
  const raise = Math.max(0, pose.spread) * 3 + (pose.reach > 2 ? 1 : 0) + windUp * 9;
  const elbow = placeIn(body, [-6.4, 3.6 + raise, 4.4]);
  const tool = placeIn(body, [-5.4, -1 + raise, 9 + Math.max(0, pose.reach) * 0.4]);
  // Both rods are already placed through the body, so this frame must add no turn or offset of its
  // own.
  put(
    "arm",
    { ...root, x: [1, 0, 0], y: [0, 1, 0], z: [0, 0, 1], origin: [0, 0, 0] },
    "iron",
    [rod(placeIn(body, [-5, 1, 2]), elbow, 1.1), rod(elbow, tool, 1.1)],
    { group: "arm", weight: 1.3 },
  );
  for (const side of SIDES) {
    put(
      `pincer${side}`,
      { ...body, origin: tool },
      ACCENT,
      [
        rod([side * 0.4, 0, 0], [side * 1.7, -0.6, 1.6], 0.8),
        rod([side * 1.7, -0.6, 1.6], [side * 0.5, -1, 3.2], 0.7, 0.4),
      ],
      { group: "pincer", weight: 1.3 },
    );
  }
  return {
    head: childFrame(body, [0, 4, 0]),
    headRadius: 3.6,
    back: [3, 0, -4].map((z) => placeIn(body, [0, 5, z])),
  };
};
