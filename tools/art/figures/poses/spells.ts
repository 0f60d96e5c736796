/*
 * Builds the spell animations from a few shared poses: hands gathered, arms raised, light thrown
 * forward and arms settling. Each spell overrides some of their values and passes the results to
 * through, or to cycle for spells that are held. The radii magic and circle are blended like the
 * limbs, so light grows and fades between poses. A pose that omits them, and whose base does too,
 * has no light.
 */
import { cycle, pose, through } from "./pose";

/**
 * Has no circle, so spells that start with it unchanged grow theirs from 0. CHANNEL is built on it
 * too.
 */
const GATHER = pose({
  bob: -1,
  lean: 5,
  leftHand: [4, 6, 7],
  rightHand: [-4, 6, 7],
  blade: [-0.1, 0.98, 0.2],
  eyes: "shut",
  magic: 1.8,
});
/**
 * Its closed eyes carry over to each pose built on it, unless that pose sets its own.
 */
const RAISE = pose({
  lean: -3,
  leftHand: [8, 16, 4],
  rightHand: [-8, 16, 4],
  blade: [-0.1, 1, 0],
  lift: 0.6,
  eyes: "shut",
  magic: 3,
});
/**
 * Sets no eyes, so they open on release. In cast the circle also fades on the way here: with 7
 * frames, frame 3 has a circle of 4.5.
 */
const THROW = pose({
  bob: -1,
  forward: 1,
  lean: 9,
  leftHand: [4.5, 9, 10],
  rightHand: [-4.5, 9, 10],
  blade: [-0.1, 0.75, 0.65],
  lift: 1,
  magic: 4,
});
/**
 * Leaves out magic and circle, so spells ending in it unchanged finish without light.
 */
const SETTLE = pose({
  lean: 3,
  leftHand: [6.5, 6, 6],
  rightHand: [-6.5, 6, 6],
  blade: [-0.15, 0.95, 0.3],
  lift: 0.4,
});

/**
 * Wide arms and a circle on the ground announce the spell, because the head hides the light in the hands when seen
 * from behind.
 */
export const cast = through(
  pose({ bob: -2, circle: 7 }, GATHER),
  pose({ lean: -8, opening: [50, 50], leftHand: [15, 18, 1], rightHand: [-15, 18, 1], circle: 9 }, RAISE),
  THROW,
  SETTLE,
);

/** Arms at the sides, so that they are also visible from behind. */
const CHANNEL = pose({ leftHand: [11.4, 11, 7], rightHand: [-11.4, 11, 7] }, GATHER);
/**
 * Hands rise from 11 to 15 and sink again. With 8 frames, frame 7 blends the last pose with the
 * first: hand height 12, circle 7.
 */
export const channel = cycle(
  pose({ magic: 2.4, circle: 6 }, CHANNEL),
  pose({ magic: 3.4, lift: 0.5, circle: 8, leftHand: [11.4, 13, 7], rightHand: [-11.4, 13, 7] }, CHANNEL),
  pose(
    { bob: 0, magic: 2.8, lift: 0.9, circle: 10, leftHand: [11.4, 15, 7], rightHand: [-11.4, 15, 7] },
    CHANNEL,
  ),
  pose(
    { bob: 0, magic: 3.6, lift: 0.5, circle: 8, leftHand: [11.4, 13, 7], rightHand: [-11.4, 13, 7] },
    CHANNEL,
  ),
);

/** The circle grows, and the staff comes down. */
export const areaSpell = through(
  GATHER,
  pose({ circle: 6 }, RAISE),
  pose({ bob: 1, circle: 12, magic: 4 }, RAISE),
  pose(
    { bob: -3, lean: 16, rightHand: [-6, 5, 9], leftHand: [7, 5, 8], circle: 19, lift: 1.2, magic: 4.4 },
    THROW,
  ),
  pose({ bob: -2, lean: 10, circle: 22, lift: 0.8 }, SETTLE),
  SETTLE,
);

/**
 * The body twists from 20 to -20 while the light still grows. With 11 frames, frame 5 faces
 * straight ahead with a circle of 14.5.
 */
export const cleansingSpell = through(
  GATHER,
  pose({ circle: 9, magic: 2.4 }, GATHER),
  pose({ twist: 20, leftHand: [10, 11, 2], rightHand: [-7, 14, 4], circle: 13, magic: 3.2 }, RAISE),
  pose(
    { twist: -20, leftHand: [10, 13, -1], rightHand: [-8, 16, 3], circle: 16, magic: 3.8, lift: 0.9 },
    RAISE,
  ),
  pose({ leftHand: [9.5, 9, 4], rightHand: [-8, 9, 5], eyes: "happy", circle: 12, magic: 2 }, SETTLE),
  SETTLE,
);

/**
 * The last pose keeps magic and a circle, so the light is still visible when the spell ends.
 */
export const healingSpell = through(
  GATHER,
  pose({ leftHand: [3, 9, 8], rightHand: [-6, 10, 6], magic: 3, circle: 6 }, GATHER),
  pose({ leftHand: [9, 13, 6], rightHand: [-7, 14, 5], magic: 4, circle: 9, eyes: "happy" }, RAISE),
  pose({ leftHand: [9, 8, 8], eyes: "happy", magic: 2.6, circle: 6 }, SETTLE),
);

/**
 * Shared by protectiveSpell and magicalGuard, so a change here alters both.
 */
const WARD = pose({
  bob: -2,
  lean: 6,
  leftHand: [4, 10, 10],
  rightHand: [-7, 8, 6],
  blade: [-0.05, 1, 0.1],
  magic: 3,
  circle: 10,
});
/**
 * The circle runs 0, 10, 14, 11, 0. With 9 frames, frame 7 has a circle of 5.5.
 */
export const protectiveSpell = through(
  GATHER,
  pose({ bob: -1 }, WARD),
  pose({ circle: 14, magic: 3.8, lift: 0.7 }, WARD),
  pose({ circle: 11 }, WARD),
  SETTLE,
);
/**
 * The circle stays between 10 and 13, so the light lasts through the whole loop.
 */
export const magicalGuard = cycle(
  WARD,
  pose({ circle: 12, magic: 3.8 }, WARD),
  pose({ bob: -3, circle: 13, magic: 3.2 }, WARD),
);

/** Light rises around the kneeling figure, and the arms follow it up. */
export const revivalSpell = through(
  pose({ bob: -6, lean: 16, leftFoot: [4, 0, 3], rightFoot: [-4, 0, -5], rightToe: 50, magic: 2 }, GATHER),
  pose(
    { bob: -6, lean: 10, leftFoot: [4, 0, 3], rightFoot: [-4, 0, -5], rightToe: 50, magic: 3, circle: 10 },
    GATHER,
  ),
  pose({ bob: -2, magic: 3.6, circle: 14 }, RAISE),
  pose({ bob: 1, leftHand: [9, 19, 1], rightHand: [-8, 18, 2], magic: 5, circle: 18, lift: 1 }, RAISE),
  pose({ eyes: "happy", circle: 10 }, SETTLE),
  SETTLE,
);

/** Summons the dead: starts low on the ground, then raises both arms. */
export const summon = through(
  pose({
    bob: -4,
    lean: 22,
    leftHand: [7, 1, 8],
    rightHand: [-6, 4, 8],
    blade: [-0.1, 1, 0.1],
    magic: 2,
    circle: 8,
  }),
  pose({
    bob: -4,
    lean: 20,
    leftHand: [8, 2, 8],
    rightHand: [-6, 5, 8],
    blade: [-0.1, 1, 0.1],
    magic: 3,
    circle: 14,
  }),
  pose({
    bob: 0,
    lean: -6,
    leftHand: [10, 18, 3],
    rightHand: [-9, 17, 3],
    blade: [-0.15, 1, 0],
    magic: 4.4,
    circle: 19,
    lift: 1,
  }),
  pose({
    bob: 0,
    lean: -4,
    leftHand: [10, 15, 3],
    rightHand: [-9, 15, 3],
    blade: [-0.15, 1, 0],
    magic: 3,
    circle: 12,
    lift: 0.6,
  }),
);
