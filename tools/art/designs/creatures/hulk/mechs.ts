/*
 * Draws two heavy machines on legs from the stance that poseHulk works out. Limb points arrive in
 * world coordinates and go to drawPistons, while hulls and their fittings are placed in the torso
 * frame and lean with it. Feet and hands take the root's axes and only their origin from the
 * limb's end, so they don't tilt with the torso. A collapse above 0.6 puts out the lights and the
 * fire.
 */
import { ball, box, rod, tube } from "../../../figures/solid/solids";
import { childFrame, type Frame, placeIn, WORLD } from "../../../figures/solid/vectors";
import { drawLens } from "../machines";
import { ACCENT, type DrawBody, SIDES, type Stage } from "../stage";
import { type HulkLimb, poseHulk } from "./stance";

/** Whether a point is on a warning stripe. */
const isStriped = (x: number, y: number) => Math.abs(((x + y + 60) % 4.4) - 2.2) < 1.1;

/**
 * Draws a limb in layers: a thin rod along both halves, a thicker sleeve over the upper half only,
 * and a dark ball at the joint. The lower half therefore shows the bare rod. A width of 2 gives a
 * rod of 1.2 under a sleeve that narrows from 2 to 1.8. `name` and the side form the ids, so two
 * limbs on one side need different names.
 */
function drawPistons(
  { put, mass }: Stage,
  { side, start, joint, end }: HulkLimb,
  name: string,
  width: number,
): void {
  put(
    `${name}${side}-piston`,
    WORLD,
    "iron",
    [rod(start, joint, width * 0.6), rod(joint, end, width * 0.6)],
    { group: `${name}${side}-piston` },
  );
  mass(`${name}${side}-upper`, WORLD, [rod(start, joint, width, width * 0.9)], { group: `${name}${side}` });
  // Only the origin moves to the joint, so the ball is centered there with the world's axes.
  put(`${name}${side}-joint`, { ...WORLD, origin: joint }, "night", [ball(0, 0, 0, width * 0.9)], {
    group: `${name}${side}-joint`,
  });
}

/** A cabin on legs with two lifting forks. */
const paintLoader: DrawBody = (stage) => {
  const { mass, put, pose, root } = stage;
  const { torso, legs, arms } = poseHulk(stage, {
    hips: 9,
    legSpread: 5,
    shoulders: [9, 8.4],
    head: [9, 5],
    fist: [10, 6.4],
  });
  for (const leg of legs) {
    drawPistons(stage, leg, "leg", 2.3);
    // With the root's axes the sole stays level even when the torso pitches forward.
    mass(`foot${leg.side}`, { ...root, origin: leg.end }, [box([0, 0.8, 0.6], [2.6, 1.2, 3.4], 0.7)], {
      group: `foot${leg.side}`,
      paint: (_x, _y, z) => (z > 3 ? ACCENT : undefined),
    });
  }
  mass("hull", torso, [box([0, 7.4, -1], [6.4, 5.4, 4.4], 1.2)], { group: "hull" });
  put("bumper", torso, "night", [box([0, 2, 0.6], [6.6, 1.2, 4.6], 0.8)], {
    group: "bumper",
    // x + y is constant along a diagonal, so the stripes slant. Adding 60 keeps the remainder
    // positive, because `%` keeps the sign of its left side. A sum of 3 leaves 1.4, which is 0.8
    // from the middle of the period and so on a stripe. A sum of 5 leaves 3.4, which is 1.2 away
    // and so off it.
    paint: (x, y) => (isStriped(x, y) ? ACCENT : undefined),
  });
  put("window", torso, "cyan", [box([0, 8.6, 4], [4, 2.7, 0.8], 0.5)], {
    group: "window",
    light: -0.2,
    // A dark bar, 1 wide, splits the window in two.
    paint: (x) => (Math.abs(x) < 0.5 ? "night" : undefined),
  });
  put("roof", torso, "iron", [box([0, 14, -1], [6.2, 0.7, 5], 0.5)], { group: "roof", light: 0.2 });
  put("beacon", torso, pose.collapse > 0.6 ? "iron" : "ember", [tube([14.6, 17.4], [1.7, 1.7], [1.3, 1.3])], {
    group: "beacon",
    light: 0.3,
  });
  put("exhaust", torso, "night", [rod([-4.6, 12, -5.6], [-4.6, 17.4, -6], 1.1)], { group: "exhaust" });
  for (const arm of arms) {
    const { side, end } = arm;
    mass(`shoulder${side}`, torso, [ball(side * 8.6, 9.4, 0, 3.2)], { group: `shoulder${side}`, light: 0.1 });
    drawPistons(stage, arm, "arm", 2);
    // The forks stay level while the arm swings, since this frame takes nothing from the torso but
    // the position of the fist.
    const grip: Frame = { ...root, origin: end };
    mass(`wrist${side}`, grip, [box([0, 0.6, 0], [2.4, 1.9, 1.9], 0.8)], { group: `wrist${side}` });
    const prongs = [-1.7, 1.7].map((x) => box([x, -0.8, 4], [0.6, 0.6, 2.9], 0.3));
    put(`fork${side}`, grip, "steel", prongs, { group: `fork${side}`, weight: 1.2 });
  }
  // The cabin serves as the head, so this frame is fixed to the torso and leans with it.
  return {
    head: childFrame(torso, [0, 10, 2]),
    headRadius: 4,
    back: [12, 7, 2].map((y) => placeIn(torso, [0, y, -5.6])),
  };
};

/** A robot made of scrap: a boiler as its body, a wheel as a shoulder, a crane hook and a crusher as hands. */
const paintScrap: DrawBody = (stage) => {
  const { mass, put, root, pose } = stage;
  const { torso, head, legs, arms } = poseHulk(stage, {
    hips: 8.4,
    legSpread: 4.8,
    shoulders: [10, 7.4],
    head: [13, 4],
    fist: [11, 5.4],
  });
  for (const leg of legs) {
    // The two sides have different limb widths and feet, so the machine looks pieced together. The
    // thicker leg is on the positive side, like the thicker arm below.
    drawPistons(stage, leg, "leg", leg.side > 0 ? 2.6 : 1.8);
    put(
      `foot${leg.side}`,
      { ...root, origin: leg.end },
      leg.side > 0 ? "own-body" : "iron",
      [box([0, 0.2, 0.6], [2.8, 1.2, 3.2], 0.7)],
      { group: `foot${leg.side}` },
    );
  }
  mass("boiler", torso, [tube([0, 14], [6.4, 5.4], [7.4, 5.8], { rounding: 2.6 })], {
    group: "boiler",
    // The first test cuts a round grate of radius 2.7 into the front, where z is positive. Its
    // bars repeat every 1.8 and take up half of that: x = 0 leaves 1.2, which is 0.3 from the
    // middle and a bar, while x = 1 leaves 0.4, which is 0.5 away and a gap. The gaps show fire
    // until the collapse passes 0.6.
    paint: (x, y, z) => {
      if (z > 0 && Math.hypot(x - 1, y - 6.6) < 2.7)
        return Math.abs(((x + 30) % 1.8) - 0.9) < 0.45 ? "night" : pose.collapse > 0.6 ? "night" : "flame";
      return Math.abs(y - 11) < 0.5 || Math.abs(y - 2.4) < 0.5 ? "night" : undefined;
    },
  });
  for (const [x, height] of [
    [-3.4, 19],
    [-0.6, 17],
  ] as const) {
    put(`pipe${x}`, torso, "iron", [rod([x, 11, -5], [x - 0.6, height, -6], 1.3)], {
      group: `pipe${x}`,
      // `height` is the top end of this pipe's rod, so the dark mouth follows when a pipe is made
      // longer.
      paint: (_x, y) => (y > height - 1.4 ? "night" : undefined),
    });
  }
  // The ball is thin along y. The turn of 70 lays that axis almost sideways, so the wheel stands
  // upright at the shoulder. The paint below works in these turned coordinates, which keeps the
  // steel center on the axle.
  const tyre = childFrame(torso, [8.2, 11, 0], { z: 70 });
  put("tyre", tyre, "night", [ball(0, 0, 0, 4.6, 2, 4.6)], {
    group: "tyre",
    paint: (x, _y, z) => (Math.hypot(x, z) < 2 ? "steel" : undefined),
  });
  for (const arm of arms) {
    const { side, end } = arm;
    drawPistons(stage, arm, "arm", side > 0 ? 2.4 : 1.5);
    const grip: Frame = { ...root, origin: end };
    // poseHulk gives the full blow to the negative side, so the hook is the hand that strikes, not
    // the crusher.
    if (side > 0) {
      put("crusher", grip, ACCENT, [box([0, 0, 0], [3.2, 3, 3], 0.9)], {
        group: "crusher",
        paint: (x, y) => (isStriped(x, y) ? "night" : undefined),
      });
    } else {
      // Each rod starts where the one before it ends. Change the shared points in pairs to keep
      // the hook in one piece.
      const hook = [
        rod([0, 2, 0], [0, -1, 0], 1.3),
        rod([0, -1, 0], [2.6, -3.4, 0.6], 1.2),
        rod([2.6, -3.4, 0.6], [4, -0.4, 0.6], 1.1, 0.4),
      ];
      put("hook", grip, "steel", hook, { group: "hook", weight: 1.3 });
    }
  }
  mass("head", head, [box([0, 0, 0], [3, 2.2, 2.8], 0.9)], { group: "head" });
  drawLens(stage, "lens", head, [0.8, 0.2, 2.8], 2);
  for (const side of SIDES)
    put(`bolt${side}`, head, "iron", [rod([side * 3.4, 0, 0], [side * 5, 0.4, 0], 1)], { group: "bolt" });
  return { head, headRadius: 3.2, back: [12, 7, 2].map((y) => placeIn(torso, [0, y, -5.6])) };
};

export const MECHS = { loader: paintLoader, scrap: paintScrap } satisfies Record<string, DrawBody>;
