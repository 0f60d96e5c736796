/*
 * Draws four crawlers with fixed measurements instead of metrics. Spider, crab and tick share one
 * path: trunkOf turns the pose into a height and a body frame, drawJointedLegs sets the legs by
 * that height, and the other parts are attached to the frame. The centipede goes its own way, with
 * a frame for each segment and legs that hang on those frames. Each painter returns its head frame
 * and the points on its back.
 */
import { snapToPixels } from "../../../figures/solid/camera";
import { ball, rod, tube } from "../../../figures/solid/solids";
import { childFrame, placeIn, type Vector } from "../../../figures/solid/vectors";
import { ACCENT, type DrawBody, footStep, headFrame, SIDES, type Stage } from "../stage";
import { drawJointedLegs } from "./legs";

/** The frame of the body, which ends upside down when defeated. */
function trunkOf({ pose, root, pixel, windUp }: Stage, height: number) {
  // drawJointedLegs folds the legs at the same threshold, so the two must change together.
  // Otherwise the legs would fold before or after the body turns over.
  const isOver = pose.collapse > 0.6;
  const rise = height * (1 - pose.collapse * 0.45) + pose.bob + windUp * 2;
  // The roll grows to 24 degrees at a collapse of 0.6 and then jumps to 180. A wind-up takes
  // precedence over a reach, so their pitches don't add up.
  const body = childFrame(root, [0, rise, 0], {
    z: isOver ? 180 : pose.collapse * 40,
    x: windUp ? -30 : pose.reach > 2 ? -14 : 0,
  });
  return { rise, body: snapToPixels(body, pixel) };
}

/** A round abdomen behind eight long legs. */
const paintSpider: DrawBody = (stage) => {
  const { mass } = stage;
  const { rise, body } = trunkOf(stage, 7);
  // With more than three pairs, the reach of the legs grows from front to back: the factor goes
  // from 0.74 to 1.07, which puts the feet 10.4 to 15 from the center.
  drawJointedLegs(stage, rise, {
    pairs: 4,
    spacing: 2.6,
    fan: 2.5,
    hip: 2.6,
    knee: [8, 6.4],
    foot: 14,
    thickness: 0.95,
  });
  mass("abdomen", body, [ball(0, 2, -6, 5.6, 5.2, 6)], {
    group: "abdomen",
    isCalm: true,
    // Marks the upper side with a stripe down the middle and a V. The V has its point at z = -4
    // and opens toward the rear, because |x| equals -4 - z along it.
    paint: (x, y, z) =>
      y > 3 && (Math.abs(x) < 1.2 || Math.abs(Math.abs(x) + z + 4) < 0.9) ? ACCENT : undefined,
  });
  mass("thorax", body, [ball(0, 0, 1.4, 3.6, 3, 3.6)], { group: "thorax" });
  const head = headFrame(stage, childFrame(body, [0, 0.6, 5]), 6);
  mass("head", head, [ball(0, 0, 0, 4, 3.5, 3.4)], { group: "head", light: 0.3, isCalm: true });
  mass(
    "fangs",
    head,
    SIDES.map((side) => rod([side * 1.6, -2, 2.4], [side * 1.8, -5, 3.2], 1.3, 0.5)),
    { group: "fangs", light: 0.4 },
  );
  return {
    head,
    headRadius: 3.8,
    eyes: { apart: 0.5, up: 0.3 },
    back: [2, -4, -10].map((z) => placeIn(body, [0, 5, z])),
  };
};

/** Positions of a centipede's segments: distance ahead, and height while its front is raised. */
const LINKS = [
  [9, 15],
  [7.4, 10.4],
  [4.4, 6.4],
  [0, 4.2],
  [-4.6, 3.8],
  [-9, 3.6],
  [-13, 3.4],
] as const;

/** Armored segments with bright seams, and a raised front. */
const paintCentipede: DrawBody = (stage) => {
  const { put, pose, root, step, pixel, windUp } = stage;
  const down = pose.collapse;
  const phase = step ?? pose.stride * 0.3;
  // The body winds more widely when seen from the front or behind. Otherwise the head would hide it.
  const alongView = root.z[2] ** 2 * (1 - down);
  // Unlike alongView, which is equal from the front and from behind, this is above 0 for just one
  // of the two directions. It lifts the front and draws it back by up to 6.
  const toward = Math.max(0, root.z[2]) * (1 - down);
  const links = LINKS.map(([ahead, above], index) => {
    // The first three links are raised by 1, 2/3 and 1/3, and the rest stay at 0.
    const raised = Math.max(0, 3 - index) / 3;
    // The first two links don't sway, so the head stays steady. The swing then widens with each
    // link: the last one moves up to 3.5 aside, or 9 when alongView is 1.
    const sway =
      Math.sin(phase * Math.PI * 2 - index * 0.95) * Math.max(0, index - 1) * (0.7 + alongView * 1.1);
    const strike = Math.max(0, pose.reach) * raised;
    // The collapse blends the height of each link toward 3.4, and rolls odd links by 70 degrees
    // and even ones by 120, so the body ends up twisted.
    return snapToPixels(
      childFrame(
        root,
        [
          sway,
          3.4 + (above - 3.4 + pose.bob) * (1 - down) + (windUp * 5 + toward * 6) * raised - strike * 0.7,
          ahead + strike * 0.6 - (windUp * 8 + toward * 6) * raised,
        ],
        { x: -raised * 50 * (1 - down), z: down * (index % 2 ? 70 : 120) },
      ),
      pixel,
    );
  });
  links.forEach((link, index) => {
    // The first link has no shell or legs. It is used only to place the head.
    if (index === 0) return;
    const girth = 4.7 - index * 0.3;
    for (const side of SIDES) {
      // The legs take two steps for each step of the creature. The shift of 0.3 per link sends a
      // ripple along the body, and opposite legs are half a step apart.
      const [forward, up] = footStep((step ?? 0) * 2 + index * 0.3 + (side > 0 ? 0.5 : 0), 1.4, 1.4);
      const isOnGround = index > 2;
      const knee: Vector = [side * (girth + 2.6), 1.6, 0];
      // Legs of the raised links can't reach the ground, so they hold a fixed bend forward instead
      // of stepping.
      const foot: Vector = isOnGround
        ? [side * (girth + 4), -3 + up, step === undefined ? 0 : forward]
        : [side * (girth + 3.4), -1.4, 3];
      put(
        `leg${side}${index}`,
        link,
        ACCENT,
        [rod([side * girth * 0.7, 0, 0], knee, 1), rod(knee, foot, 0.9, 0.5)],
        { group: `leg${side}${index}`, light: -0.4 },
      );
    }
    put(`link${index}`, link, "own-body", [ball(0, 0, 0, girth, 3.5, 3.2)], {
      group: `link${index}`,
      light: 0.3,
      paint: (_x, _y, z) => (z < -1.4 ? ACCENT : undefined),
    });
  });
  // The position comes from the first link but the axes from the root. The link pitches by 50
  // degrees when raised, and the face would tilt with it.
  const head = headFrame(stage, { ...root, origin: placeIn(links[0]!, [0, 0.4, 0.4]) }, 10 * (1 - down));
  put("head", head, "own-body", [ball(0, 0, 0, 5.2, 4.2, 4.6)], { group: "head", light: 0.35, isCalm: true });
  return {
    head,
    headRadius: 4.8,
    eyes: { apart: 0.55, up: 0.3 },
    back: [1, 3, 6].map((index) => placeIn(links[index]!, [0, 2.4, 0])),
  };
};

/** A wide body behind two raised claws. */
const paintCrab: DrawBody = (stage) => {
  const { mass, limb, pose, windUp } = stage;
  const { rise, body } = trunkOf(stage, 6.4);
  drawJointedLegs(stage, rise, {
    pairs: 3,
    spacing: 3.4,
    fan: 1.7,
    hip: 5,
    knee: [11, 4],
    foot: 14.6,
    thickness: 1.4,
  });
  mass(
    "shell",
    body,
    [ball(0, 1, -1.4, 8.8, 4.6, 6.6), tube([-1.6, 0.6], [9.4, 7], [9, 6.8], { z: -1.2, topZ: -1.2 })],
    {
      group: "shell",
      blend: 1.4,
      // Adding 40 keeps the left side of % positive across the shell, since a negative one would
      // give a negative remainder and break the pattern. The slanted stripes repeat every 5 and
      // are 1.8 wide.
      paint: (x, y, z) => (y > 2.4 && Math.abs(((x * 0.7 + z + 40) % 5) - 2.5) < 0.9 ? ACCENT : undefined),
    },
  );
  for (const side of SIDES) {
    // The claws are at 5.6 at rest, rise to 11.6 at a full wind-up and drop to -1.4 at full
    // collapse, if spread is 0.
    const raise = 5.6 + pose.spread * 2 - pose.collapse * 7 + windUp * 6;
    const elbow = placeIn(body, [side * 9.6, 2, 6]);
    const wrist = placeIn(body, [side * 9, raise, 8.4 + Math.max(0, pose.reach) * 0.3]);
    limb(`arm${side}`, [rod(placeIn(body, [side * 6, 0, 3.4]), elbow, 1.7), rod(elbow, wrist, 1.7, 2)], {
      group: `arm${side}`,
      light: 0,
    });
    // The claw keeps the axes of the body, so it turns over with it. Its points are relative to
    // the wrist, and side mirrors them so that the longer, bent finger is on the outside.
    const claw = { ...body, origin: wrist };
    mass(
      `claw${side}`,
      claw,
      [
        ball(0, 0.6, 0, 3, 2.6, 2.4),
        rod([side * 2, 1.4, 0], [side * 3.2, 5, 0.4], 1.9, 1.6),
        rod([side * 3.2, 5, 0.4], [side * 1, 8.4, 0.8], 1.6, 0.5),
        rod([-side * 2, 1.4, 0], [-side * 2.4, 6, 0.6], 1.5, 0.5),
      ],
      {
        group: `claw${side}`,
        light: 0.15,
      },
    );
  }
  const head = headFrame(stage, childFrame(body, [0, 1.2, 5]), 6);
  mass("head", head, [ball(0, 0, 0, 3.4, 2.6, 2.4)], { group: "head" });
  return {
    head,
    headRadius: 3.2,
    eyes: { apart: 0.55, up: 0.4 },
    back: [2, -1, -5].map((z) => placeIn(body, [0, 5, z])),
  };
};

/** A flat disc on the ground. */
const paintTick: DrawBody = (stage) => {
  const { mass } = stage;
  const { rise, body } = trunkOf(stage, 4);
  // The hips sit 0.6 below the center of the body, under the rim of the shell.
  drawJointedLegs(stage, rise - 0.6, {
    pairs: 3,
    spacing: 4.4,
    fan: 1.5,
    hip: 6,
    knee: [10, 1.6],
    foot: 12,
    thickness: 1.3,
  });
  mass("shell", body, [ball(0, 1.4, -2, 8.6, 5, 9.4)], {
    group: "shell",
    isCalm: true,
    light: 0.4,
    // The ring has a radius of 5 around z = -2, which is also the center of the shell. Moving one
    // means moving the other.
    paint: (x, y, z) => (y > 2 && Math.abs(Math.hypot(x, z + 2) - 5) < 0.8 ? ACCENT : undefined),
  });
  const head = headFrame(stage, childFrame(body, [0, 0, 7.6]), 4);
  mass("head", head, [ball(0, 0, 0, 3.6, 2.9, 3)], { group: "head", light: 0.3 });
  return {
    head,
    headRadius: 3.4,
    eyes: { apart: 0.5, up: 0.4 },
    back: [3, -2, -7].map((z) => placeIn(body, [0, 6, z])),
  };
};

/**
 * The keys are the same as breed names under crawler in breeds.ts. With satisfies, each painter is
 * checked while the exact keys remain in the type.
 */
export const VERMIN = {
  spider: paintSpider,
  centipede: paintCentipede,
  crab: paintCrab,
  tick: paintTick,
} satisfies Record<string, DrawBody>;
