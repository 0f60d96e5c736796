/*
 * Describes everyday, bow, magic and work animations as short lists of key poses. `pose` lays a
 * few changes over a base pose, and `cycle` or `through` turns the list into an Action that gives
 * a pose for a frame and a frame count. A few Actions pick their pose from the frame number
 * themselves. Related animations share a base, so changing AIM, CHARGE or KNEEL alters all that
 * build on it. These constants are computed while the module loads, so a base must stand above the
 * poses that use it.
 */
import { type Action, cycle, type HeldThing, type Pose, pose, REST, through } from "./pose";

/**
 * The left hand keeps one position while the lean goes 3, 9, 13, 8 and the right hand reaches out
 * and returns. The fourth pose is already on the way back to the first, which keeps the loop
 * smooth.
 */
export const interact = cycle(
  pose({ lean: 3, rightHand: [-5, 4, 4], leftHand: [8, 3, 1] }),
  pose({ bob: -1, lean: 9, rightHand: [-5, 8, 9], leftHand: [8, 3, 1] }),
  pose({ bob: -2, lean: 13, rightHand: [-5, 8, 10.5], leftHand: [8, 3, 1] }),
  pose({ bob: -1, lean: 8, rightHand: [-5, 6, 7], leftHand: [8, 3, 1] }),
);

/**
 * Holds what stays the same through the whole cheer, so the poses of `victory` list little more
 * than the bounce.
 */
const CHEER = pose({
  lean: -3,
  rightHand: [-10, 16, 5],
  blade: [-0.45, 0.8, 0.45],
  leftHand: [8.6, 3.4, -1],
  leftFoot: [4, 0, 0.6],
  rightFoot: [-4, 0, 0],
  eyes: "happy",
});
/**
 * `bob` and `lift` rise together over three poses and drop in the fourth, close to where the loop
 * starts again.
 */
export const victory = cycle(
  CHEER,
  pose({ bob: 1, lift: 0.4 }, CHEER),
  pose({ bob: 2, lift: 0.8, rightHand: [-10, 17, 4] }, CHEER),
  pose({ bob: 0, lift: 0.2 }, CHEER),
);

/** The hand moves to the hip and comes back with the weapon. */
export const drawWeapon = through(
  pose({ twist: 14, rightHand: [4, 3, 7], leftHand: [7, 1, 3], blade: [0.8, -0.4, -0.4] }),
  pose({ bob: -1, twist: 10, rightHand: [1, 6, 9], leftHand: [8, 2, 2], blade: [0.9, 0.1, 0.1] }),
  pose({
    bob: -1,
    twist: -10,
    lean: 4,
    rightHand: [-8, 12, 5],
    blade: [-0.4, 0.85, 0.3],
    lift: 0.6,
    leftFoot: [3.6, 0, 2],
    rightFoot: [-3.6, 0, -2],
  }),
  pose({
    bob: -1,
    lean: 4,
    rightHand: [-7, 6, 6],
    blade: [-0.1, 0.5, 0.85],
    leftHand: [7, 4, 3],
    leftFoot: [3.6, 0, 2.6],
    rightFoot: [-3.6, 0, -2.4],
  }),
);

const CHARGE = pose({
  bob: -3,
  twist: -38,
  lean: 10,
  rightHand: [-10, 5, -3],
  blade: [-0.92, 0.3, -0.2],
  leftHand: [5, 7, 7],
  leftFoot: [4, 0, 4],
  rightFoot: [-4.2, 0, -4],
});
/**
 * The first pose is not based on CHARGE and leads into it. The last one is CHARGE with `magic` at
 * 1.6, and `chargeLoop` opens in the same stance with 2, so the two animations join without a
 * jump.
 */
export const chargePreparation = through(
  pose({ rightHand: [-8, 6, 5], blade: [-0.2, 0.6, 0.7] }),
  pose({ bob: -2 }, CHARGE),
  pose({ magic: 1.6 }, CHARGE),
);
/**
 * The stance is fixed here and only the effects change: `magic` flickers between 2 and 3.4, while
 * `circle` grows from 6 to 11 before the loop restarts.
 */
export const chargeLoop = cycle(
  pose({ magic: 2 }, CHARGE),
  pose({ magic: 3.2, lift: 0.5, circle: 6 }, CHARGE),
  pose({ magic: 2.6, lift: 0.8, circle: 9 }, CHARGE),
  pose({ magic: 3.4, lift: 0.4, circle: 11 }, CHARGE),
);

/**
 * Base of the bow poses. It sets `hasArrow`, so a pose built on it for the time after the shot has
 * to switch the arrow off again, as LOOSED, RECOILED and LOWERED do.
 */
const AIM = pose({
  twist: -60,
  leftHand: [15, 10.4, 6],
  rightHand: [7, 10.6, 7],
  leftFoot: [3.4, 0, 5],
  rightFoot: [-3.6, 0, -4],
  blade: [0, 0, 1],
  aiming: 42,
  hasArrow: true,
});
/**
 * The right hand moves from x 7 back to -3 as `draw` becomes 1. Both belong together, since the
 * hand is what pulls the string.
 */
const DRAWN = pose({ rightHand: [-3, 11.4, 6], draw: 1 }, AIM);
/** Takes an arrow from the quiver behind the shoulder. */
const REACH = pose({ twist: -24, leftHand: [10, 6, 7], rightHand: [-5, 17, -3], nod: 4 }, AIM);
/**
 * DRAWN stands twice so that the draw ends in a hold. `bowAim` starts from the same pose and can
 * take over from there.
 */
export const bowDraw = through(REACH, pose({ bob: -1 }, AIM), DRAWN, DRAWN);
export const bowAim = cycle(DRAWN, pose({ bob: -1 }, DRAWN));
const LOOSED = pose(
  { bob: 1, lean: -5, rightHand: [-11, 13, -3], draw: 0, hasArrow: false, lift: 0.9, shot: 13 },
  AIM,
);
const RECOILED = pose({ rightHand: [-10, 9, -2], draw: 0, hasArrow: false, lift: 0.4 }, AIM);
const LOWERED = pose({ twist: -30, leftHand: [8, 3, 6], rightHand: [-7, 4, 2], hasArrow: false }, AIM);
/**
 * Splits the frames evenly over five poses. With 10 frames, 0 and 1 show DRAWN, 2 and 3 show
 * LOOSED, and 8 and 9 show LOWERED. `frame` must stay below `count`, because index 5 has no pose.
 */
export const bowRelease: Action = (frame, count) =>
  [DRAWN, LOOSED, RECOILED, pose({ bob: -1 }, RECOILED), LOWERED][Math.floor((frame / count) * 5)]!;

/** Three arrows in quick succession. */
export const rapidShot: Action = (frame) =>
  frame % 2 === 0
    ? pose({ bob: -2, lean: 8, draw: 0.6, rightHand: [0, 11.4, 6] }, DRAWN)
    : pose({ lean: 4, shot: 9, twist: -44 }, LOOSED);

/** Draws a glowing arrow on one knee. The shot pushes the archer back. */
export const piercingShot: Action = (frame, count) => {
  // Only the four poses before the shot spread these values; the shot itself leaves the knee.
  const knee = { bob: -4, leftFoot: [4, 0, 6], rightFoot: [-4, 0, -6], rightToe: 45 } as const;
  // Seven poses share the frames evenly, so with 14 frames the arrow leaves at frame 8, which
  // gives index 4. `magic` builds up to 3.4 just before it.
  return [
    pose(knee, AIM),
    pose(knee, DRAWN),
    pose({ ...knee, magic: 2 }, DRAWN),
    pose({ ...knee, magic: 3.4, lift: 0.5, circle: 7 }, DRAWN),
    pose({ bob: -1, forward: -4, lean: -14, shot: 20, lift: 1.4 }, LOOSED),
    pose({ forward: -4, lean: -8 }, RECOILED),
    LOWERED,
  ][Math.floor((frame / count) * 7)]!;
};

/** A scout behind cover, with a hand above the eyes, looking from side to side. */
const CROUCH = pose({
  bob: -6,
  lean: 16,
  nod: -6,
  leftHand: [5, 19, 8],
  rightHand: [-7, 1, 6],
  leftFoot: [4, 0, 5],
  rightFoot: [-4, 0, -5],
  rightToe: 40,
});
/**
 * CROUCH and its slightly raised variant sit between the two turned poses, so the look passes
 * through the middle in both directions: twist 14, 0, -14, 0.
 */
export const crouch = cycle(
  pose({ tip: 6, twist: 14 }, CROUCH),
  pose({ bob: -5 }, CROUCH),
  pose({ tip: -6, twist: -14 }, CROUCH),
  CROUCH,
);

/** Takes out an item, holds it up and uses it. */
const useThing = (held: HeldThing): Action =>
  through(
    pose({ rightHand: [-6, 4, 6], held }),
    pose({ lean: -2, rightHand: [-6, 12, 6.6], held }),
    pose({ lean: -8, nod: -6, rightHand: [-3.6, 14, 7], held, eyes: "shut" }),
    pose({ rightHand: [-6, 8, 6], held, eyes: "happy" }),
  );
export const useItem = useThing("potion");

const READING = pose({ nod: 4, leftHand: [3.6, 7, 8], rightHand: [-3.6, 7, 8], held: "book" });
export const read = cycle(
  READING,
  pose({ tip: 3, rightHand: [-2, 8, 8] }, READING),
  pose({ bob: -1 }, READING),
  pose({ tip: -3 }, READING),
);

const KNEEL = pose({ bob: -6, lean: 14, nod: -2, leftFoot: [4, 0, 3], rightFoot: [-4, 0, -5], rightToe: 50 });
/**
 * Lays each set of changes over KNEEL, so callers leave out the feet and the bent toe.
 */
const kneeling = (...changes: readonly Partial<Pose>[]): Action =>
  cycle(...changes.map((change) => pose(change, KNEEL)));
/**
 * Spread first in each step of `treat`, so a later `lean` replaces 34. The last two steps use 24
 * and 18, and the healer straightens up as the circle of light grows.
 */
const BENT = { bob: -7, lean: 34, nod: 6 } as const;
/** Bends over a wounded person, binds the wound and heals it with light. */
export const treat: Action = (frame, count) =>
  kneeling(
    { ...BENT, leftHand: [9, 3, 8], rightHand: [-4, 2, 9], held: "bandage" },
    { ...BENT, leftHand: [5, 6, 8], rightHand: [-7, 1, 8], held: "bandage", tip: 5 },
    { ...BENT, leftHand: [9, 2, 8], rightHand: [-5, 5, 9], held: "bandage", tip: -5 },
    { ...BENT, leftHand: [6, 2, 9], rightHand: [-6, 2, 9], circle: 8 },
    {
      ...BENT,
      lean: 24,
      leftHand: [8, 5, 9],
      rightHand: [-6, 5, 9],
      held: "remedy",
      circle: 13,
      eyes: "happy",
    },
    {
      ...BENT,
      lean: 18,
      leftHand: [9, 8, 8],
      rightHand: [-6, 8, 8],
      held: "remedy",
      circle: 17,
      eyes: "happy",
    },
  )(frame, count);
/**
 * One hammer blow in three poses: the right hand falls from height 14 to 9 to 5.6 while the blade
 * tips from upright to straight ahead. The loop then lifts it again.
 */
export const repair = kneeling(
  { leftHand: [5, 3, 8], rightHand: [-7, 14, 4], blade: [-0.2, 0.9, 0.3] },
  { leftHand: [5, 3, 8], rightHand: [-5, 9, 9], blade: [0, 0.5, 0.85] },
  { leftHand: [5, 3, 8], rightHand: [-3, 5.6, 9.4], blade: [0.1, 0.1, 1] },
);
/**
 * Both hands move alike because they carry the plank together. The last pose leaves out `held`, so
 * the plank is gone from the hands when the figure rises.
 */
export const placeBarricade = through(
  pose({ lean: -4, leftHand: [6, 14, 5], rightHand: [-6, 14, 5], held: "plank" }),
  pose({ bob: -1, lean: 6, leftHand: [6, 9, 9], rightHand: [-6, 9, 9], held: "plank" }),
  pose({
    bob: -5,
    lean: 24,
    leftHand: [6, 3, 10],
    rightHand: [-6, 3, 10],
    held: "plank",
    leftFoot: [4, 0, 3],
    rightFoot: [-4, 0, -4],
  }),
  pose({ bob: -2, lean: 10, leftHand: [7, 3, 6], rightHand: [-7, 3, 6] }),
);

/** Turns a heavy figure around in small steps. */
export const turnAround = through(
  pose({ twist: -18, leftFoot: [3.4, 2, 2], sway: 0.6 }),
  pose({ bob: -1, twist: 0, leftFoot: [3.4, 0, 3], rightFoot: [-3.4, 2, -1] }),
  pose({ twist: 18, rightFoot: [-3.4, 0, -2], sway: -0.6 }),
  REST,
);
