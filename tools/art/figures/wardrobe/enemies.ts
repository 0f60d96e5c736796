/*
 * Adds plants, fungi, rags and bones that turn a figure into an enemy. Each garment places solids
 * in the torso, pelvis or head frame, while the claws are put in `WORLD` at the hands. Some
 * growths are deliberately uneven between left and right, but bones come in mirrored pairs through
 * a `side` of 1 and -1. Pose values swell the belly, tilt the mushroom cap and swing the charms.
 */
import type { RampName } from "../../drawing/palette";
import type { Garment } from "../figure";
import { ball, cutWhere, rod, tube } from "../solid/solids";
import { childFrame, WORLD } from "../solid/vectors";

/** Thorny vines that have grown over shoulders, arms and back. */
export const thorns: Garment = ({ put, torso, hands }) => {
  // The rods share end points, so they read as one vine: from the back on the right, round the
  // front, over the left shoulder and behind it.
  const vine = [
    rod([-5, 1, 4.6], [4.4, 9.4, 4], 1),
    rod([4.4, 9.4, 4], [5, 12, -3], 1),
    rod([-5, 1, 4.6], [-4, 4, -5], 1),
  ];
  put("vine", torso, "clover", vine, { group: "torso", weight: 1.2 });
  const spikes = [
    rod([6, 11, -1], [10, 16, -2], 1.8, 0.2),
    rod([-6, 11, -1], [-9.4, 17, -2], 1.8, 0.2),
    rod([2, 9, -4], [3.4, 13, -10], 1.7, 0.2),
    rod([-3, 6, -4], [-5, 8, -9.6], 1.6, 0.2),
  ];
  put("thorns", torso, "clover", spikes, { group: "thorns" });
  for (const [x, y, z] of [hands.left, hands.right]) {
    // The claws start 1.4 apart and spread to 2.1 at the tips. They point down and forward in
    // world space, whatever the arm does.
    const claws = [-1.4, 0, 1.4].map((side) =>
      rod([x + side, y, z], [x + side * 1.5, y - 2.6, z + 2], 0.9, 0.2),
    );
    put("claws", WORLD, "bark", claws, {
      group: "claws",
    });
  }
};

/** Leaves and twigs instead of hair. */
export const leafCrown: Garment = ({ put, head }) => {
  // Each leaf starts near or inside the moss and tapers to 0.5, so its wide root is hidden.
  const leaves = [
    rod([4, 7, 2], [9, 11, 3], 3, 0.5),
    rod([-4, 7, 2], [-10, 10, 2], 3, 0.5),
    rod([1, 8, 3], [3.4, 13.6, 4], 2.8, 0.5),
    rod([-2, 8, 0], [-5, 14, -2], 3, 0.5),
    rod([4, 6, -5], [8, 9, -10], 3.2, 0.5),
    rod([-3, 5, -6], [-6, 7, -12], 3.2, 0.5),
  ];
  put("moss", head, "moss", [ball(0, 4, -1.4, 9.6, 6.8, 9.2)], { group: "head", isCalm: true });
  put("leaves", head, "clover", leaves, { group: "leaves" });
  const twigs = [rod([6, 7, -1], [11.4, 15.4, -1], 1.3, 0.4), rod([9.4, 12, -1], [13.6, 13, 0], 0.9, 0.3)];
  put("twigs", head, "bark", twigs, { group: "twigs", weight: 1.2 });
};

/** Torn clothes that hang in strips. */
export const rags =
  (ramp: RampName): Garment =>
  ({ look, put, torso, pelvis, pose }) => {
    const { wide } = look;
    put(
      "torso",
      torso,
      ramp,
      [tube([-0.5, 12.4], [6 * wide, 4.6 * wide], [5.2 * wide, 3.9], { rounding: 2 })],
      {
        group: "torso",
        // A tear on the left of the chest shows skin. It narrows upward: x may reach 4.8 at y =
        // 4.4 but only 2.5 at y = 9.
        paint: (x, y, z) => (z > 0 && x > 0.6 && y > 4.4 && y < 9 && x + y * 0.5 < 7 ? look.skin : undefined),
      },
    );
    const cloth = tube([-4.6, 2.4], [7.4 * wide, 6.2 * wide], [5.6 * wide, 4.6 * wide], {
      z: -pose.lift * 0.8,
      topZ: 0,
    });
    // Cuts five notches into the hem, whose edge moves between y = -4.4 and -1.4. The angle is 0
    // at the front, so the deepest notch is there. The factor must stay a whole number, or the
    // edge would jump at the back, where `atan2` switches from π to -π.
    const torn = cutWhere((x, y, z) => y + 4.4 - (Math.cos(Math.atan2(x, z) * 5) + 1) * 1.5);
    put("skirt", pelvis, ramp, [cloth, torn], { group: "torso" });
  };

/** Moss that has grown over armor. */
export const overgrowth: Garment = ({ put, torso, head }) => {
  put("moss-shoulder", torso, "moss", [ball(7, 12.4, 0, 3.8, 2, 3.8), rod([8, 12, 2], [9, 7, 3], 1.8, 0.8)], {
    group: "moss",
  });
  put("moss-helm", head, "moss", [ball(-3, 8, -2, 6.4, 3.4, 7), rod([-8, 5, 1], [-9.4, -2, 1], 2, 0.8)], {
    group: "moss-helm",
    isCalm: true,
  });
  put(
    "sprout",
    head,
    "clover",
    [rod([-3, 10, -2], [-5, 15.4, -3], 1, 1.4), rod([-3, 10, -2], [0.4, 14.6, -3], 0.8, 1.6)],
    { group: "sprout" },
  );
};

/** A mushroom cap worn like a hat. */
export const mushroomCap =
  (ramp: RampName = "scarlet"): Garment =>
  ({ put, head, pose }) => {
    // A negative turn about x tips the cap back and raises its front rim. Lift 1 reduces the tilt
    // from 8 to 5 degrees.
    const frame = childFrame(head, [0, 4.6, -0.6], { x: -8 + pose.lift * 3 });
    const spots = [
      [6, 5.6, 7],
      [-6.6, 4.6, 7.4],
      [0.6, 8.6, 3.4],
      [9.8, 4.4, -2.6],
      [-10, 4.6, -2],
      [4, 7, -7],
      [-5.4, 6.4, -8],
    ] as const;
    // The gills reach down to y = -2.4, while the cap is cut off at 0.2. They are also narrower,
    // 12.6 against 14.4, so they show only under the rim.
    put("gills", frame, "cream", [ball(0, -0.4, 0, 12.6, 2, 12.2)], { group: "hat" });
    put("cap", frame, ramp, [ball(0, 1.4, 0, 14.4, 9, 14), cutWhere((_x, y) => y - 0.2)], {
      group: "cap",
      isCalm: true,
      // A spot is where a sphere of radius 2.9 meets the surface. The deeper its center lies in
      // the cap, the smaller the spot.
      paint: (x, y, z) =>
        spots.some(([sx, sy, sz]) => Math.hypot(x - sx, y - sy, z - sz) < 2.9) ? "cream" : undefined,
    });
  };

/** A round belly and small mushrooms on the shoulders. */
export const sporeBody: Garment = ({ put, torso, pelvis, look, pose }) => {
  // Only width and depth of the belly grow, not its height. With `magic` at 1 the width goes from
  // 7.4 to 7.77.
  const swell = 1 + pose.magic * 0.05;
  put(
    "torso",
    torso,
    look.top,
    [ball(0, 4.6, 0.6, 7.4 * swell, 7.6, 6.6 * swell), tube([4, 12.4], [6, 4.8], [5, 4], { rounding: 2 })],
    {
      group: "torso",
      blend: 2,
      paint: (x, y, z) => (z > 3 && Math.hypot(x, y - 3.6) < 4.2 ? "cream" : undefined),
    },
  );
  put("frill", pelvis, "plum", [tube([-3.4, 2], [8, 7.2], [6.4, 5.4], { folds: 8, foldDepth: 0.8 })], {
    group: "torso",
  });
  const caps = [ball(7, 12.6, -1, 3.2, 2, 3.2), ball(-6.4, 13, -2, 2.6, 1.8, 2.6)];
  put("small-caps", torso, "scarlet", caps, { group: "caps" });
};

/** Bones worn as ornaments over a robe. */
export const boneCollar: Garment = ({ put, torso }) => {
  const ribs = [1, -1].flatMap((side) => [
    rod([side * 1, 9.4, 5], [side * 5.4, 11.4, 3], 1, 0.8),
    rod([side * 1, 7, 5.2], [side * 5, 8.4, 4], 0.9, 0.6),
  ]);
  put("ribs", torso, "bone", ribs, { group: "torso", weight: 1.2 });
  for (const side of [1, -1]) {
    put(`horn${side}`, torso, "bone", [rod([side * 6.4, 12, 0], [side * 11, 17, -1], 2.2, 0.3)], {
      group: `horn${side}`,
    });
  }
};

/** Vertebrae on the back of a hood, ribs below them, and a string of charms that swings while walking. */
export const boneSpine: Garment = ({ put, head, torso, pelvis, pose }) => {
  // The two middle vertebrae sit 1.6 farther back, so the row follows the curve of the head.
  const spine = [8, 3.6, -0.8, -5.2].map((y, index) =>
    ball(0, y, -9.6 - (index === 1 || index === 2 ? 1.6 : 0), 2, 1.5, 2),
  );
  put("spine", head, "bone", spine, { group: "spine", weight: 1.2 });
  const ribs = [1, -1].flatMap((side) => [
    rod([side * 0.8, 7.4, -5], [side * 5.8, 9, -3], 1, 0.7),
    rod([side * 0.8, 4.4, -5.4], [side * 5.2, 5.6, -4], 0.9, 0.6),
  ]);
  put("back-ribs", torso, "bone", ribs, { group: "torso", weight: 1.2 });
  // Positive when the left foot is in front.
  const swing = (pose.leftFoot[2] - pose.rightFoot[2]) * 0.34;
  for (const side of [1, -1]) {
    const knot = [side * 6, 1.6, -1.6] as const;
    // The charms swing against each other in z but drift to the same side in x. A swing of 2 puts
    // the left one at x = 8.2, z = -5 and the right one at x = -6.6, z = -1. The tuple type from
    // `as const` is what allows `ball(...charm, 1.9)`.
    const charm = [side * 7.4 + swing * 0.4, -4.4, -3 - swing * side] as const;
    put(`string${side}`, pelvis, "wisp", [rod(knot, charm, 0.8)], { group: `charm${side}`, weight: 1.3 });
    put(`charm${side}`, pelvis, "bone", [ball(...charm, 1.9)], { group: `charm${side}` });
  }
};
