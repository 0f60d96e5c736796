/*
 * Defines how a figure reacts to hits, dodges, blocks and falls, in three ways. Actions made with
 * through blend once from the first pose to the last, and those made with cycle blend back to
 * their start. dodge, teleport and shieldImpact instead pick one pose from a list by the frame's
 * share of the count, so nothing is blended and frame must stay below count. Poses that share a
 * stance are built on a common base such as CURLED or COVER, whose values hold unless a pose
 * overrides them; without a base, omitted values come from REST.
 */
import { type Action, cycle, pose, through } from "./pose";

/**
 * With 3 frames, each pose appears once. With 4, frame 1 lies two thirds of the way to the second
 * pose, so lean is -12 and bob rounds to -1. The last pose gives no blade, so the weapon turns
 * back to its direction in REST.
 */
export const hurt = through(
  pose({
    forward: -2,
    lean: -16,
    nod: 8,
    tip: 6,
    leftHand: [10, 8, 2],
    rightHand: [-10, 7, 2],
    blade: [-0.9, 0.1, 0.4],
    leftFoot: [3.6, 1, 3],
    rightFoot: [-3.4, 0, -2],
    eyes: "hurt",
  }),
  pose({
    bob: -1,
    forward: -1,
    lean: -10,
    nod: 8,
    tip: 6,
    leftHand: [10, 7, 2],
    rightHand: [-10, 6, 2],
    blade: [-0.9, 0.1, 0.4],
    leftFoot: [3.6, 0, 3],
    rightFoot: [-3.4, 0, -2],
    eyes: "hurt",
  }),
  pose({
    bob: -1,
    lean: -3,
    nod: 3,
    leftHand: [9, 4, 2],
    rightHand: [-9, 4, 2],
    leftFoot: [3.4, 0, 1],
    rightFoot: [-3.4, 0, -1],
    eyes: "shut",
  }),
);

/**
 * The second pose is the flight, with both feet off the ground, and the third the landing, where
 * lean swings from -26 to 14. With 7 frames, frame 3 is halfway between them: lean is -6, and the
 * eyes are already "shut", because a share of 0.5 counts as nearer to the later pose. The action
 * ends 3 pixels behind its starting point, not at 0.
 */
export const knockback = through(
  pose({
    forward: -2,
    lean: -16,
    nod: 8,
    leftHand: [10, 8, 4],
    rightHand: [-10, 8, 4],
    leftFoot: [3.6, 2, 4],
    rightFoot: [-3.4, 0, -2],
    eyes: "hurt",
  }),
  pose({
    bob: 2,
    forward: -5,
    lean: -26,
    nod: 14,
    leftHand: [10, 10, 6],
    rightHand: [-10, 10, 6],
    leftFoot: [4, 5, 5],
    rightFoot: [-4, 3, 2],
    leftToe: -30,
    rightToe: -30,
    lift: -0.4,
    eyes: "hurt",
  }),
  pose({
    bob: -3,
    forward: -5,
    lean: 14,
    leftHand: [9, 1, 5],
    rightHand: [-9, 1, 5],
    leftFoot: [4.4, 0, 3],
    rightFoot: [-4.4, 0, -3],
    eyes: "shut",
  }),
  pose({
    bob: -1,
    forward: -3,
    lean: 8,
    leftHand: [8, 2, 4],
    rightHand: [-8, 2, 4],
    leftFoot: [3.8, 0, 2],
    rightFoot: [-3.8, 0, -2],
  }),
);

/** The figure staggers, falls to its knees, tips over and stays on the ground. */
export const defeat = through(
  pose({ bob: -2, lean: -12, nod: 10, leftHand: [9, 7, 2], rightHand: [-9, 7, 2], eyes: "hurt" }),
  pose({
    bob: -6,
    lean: 16,
    nod: 12,
    leftHand: [7, 0, 6],
    rightHand: [-7, 0, 6],
    leftFoot: [4, 0, -4],
    rightFoot: [-4, 0, -5],
    leftToe: 50,
    rightToe: 50,
    eyes: "shut",
  }),
  pose({ bob: -3, fall: 50, lean: 8, leftHand: [8, 6, 3], rightHand: [-8, 6, 3], eyes: "shut" }),
  pose({
    bob: -1,
    fall: 86,
    leftHand: [9, 9, 1],
    rightHand: [-8, 4, 3],
    leftFoot: [3.4, 0, 1],
    rightFoot: [-2.6, 0, 2],
    eyes: "shut",
    blade: [-0.5, -0.8, 0],
  }),
  pose({
    bob: -1,
    fall: 86,
    leftHand: [9, 8, 0.6],
    rightHand: [-8, 3, 2],
    leftFoot: [3.2, 0, 0.6],
    rightFoot: [-2.6, 0, 1],
    eyes: "shut",
    blade: [-0.5, -0.8, 0],
  }),
);

/** Knees at the chin, arms around the shins. */
const CURLED = pose({
  bob: -3,
  lean: 48,
  nod: 40,
  leftHand: [5, 1, 11],
  rightHand: [-5, 1, 11],
  leftFoot: [3, 1, 9],
  rightFoot: [-3, 1, 9],
  leftToe: 20,
  rightToe: 20,
  eyes: "shut",
});

/** A dive with a roll over the shoulders. */
export const dodge: Action = (frame, count) =>
  [
    pose({
      bob: -4,
      lean: 30,
      leftHand: [7, 4, 8],
      rightHand: [-7, 4, 8],
      leftFoot: [3, 0, 2],
      rightFoot: [-3, 0, -6],
      rightToe: 40,
      lift: 0.5,
    }),
    pose({ roll: 70, forward: 1 }, CURLED),
    pose({ roll: 160, forward: 2 }, CURLED),
    pose({ roll: 250, forward: 2 }, CURLED),
    pose({
      bob: -5,
      lean: 26,
      nod: -8,
      leftHand: [8, 3, 6],
      rightHand: [-8, 3, 6],
      leftFoot: [4, 0, 4],
      rightFoot: [-4, 0, -4],
      rightToe: 40,
      lift: 0.7,
    }),
    pose({ bob: -1, lean: 8, leftFoot: [3.4, 0, 2], rightFoot: [-3.4, 0, -1], lift: 0.2 }),
  ][Math.floor((frame / count) * 6)]!;

/** A jump to the side behind the shield. */
export const dodgeStep = through(
  pose({
    bob: -4,
    lean: 10,
    twist: -14,
    bank: -10,
    leftHand: [3, 8, 9],
    rightHand: [-9, 5, 2],
    blade: [-0.8, 0.5, 0.2],
    leftFoot: [5, 0, 2],
    rightFoot: [-4, 0, -1],
  }),
  pose({
    bob: 4,
    aside: 6,
    lean: 8,
    twist: -14,
    bank: 16,
    leftHand: [3, 9, 9],
    rightHand: [-10, 9, 0],
    blade: [-0.9, 0.4, 0],
    leftFoot: [8, 4, 1],
    rightFoot: [-5, 5, -2],
    lift: 1,
    sway: -1.4,
  }),
  pose({
    bob: -5,
    aside: 9,
    lean: 10,
    twist: -14,
    bank: -8,
    leftHand: [2, 8, 9],
    rightHand: [-9, 4, 3],
    blade: [-0.8, 0.5, 0.2],
    leftFoot: [6, 0, 3],
    rightFoot: [-6, 0, -2],
    lift: 0.4,
    sway: 0.8,
  }),
  pose({ bob: -1, aside: 5, lean: 5, twist: -8, leftHand: [5, 6, 6], blade: [-0.6, 0.7, 0.3] }),
);

/**
 * Holds changes rather than a full pose, so each use can add its own ghost and circle. Magic isn't
 * among them and falls back to 0 in these poses. The ghost values 1, 2, 2, 1 make the way back
 * mirror the way out, and picking poses without blending keeps the arms still while the body is
 * light.
 */
const GHOST = { lean: 6, leftHand: [5, 6, 5], rightHand: [-5, 6, 5] } as const;
/** Disappears in a column of light, and comes back. */
export const teleport: Action = (frame, count) =>
  [
    pose({
      bob: -2,
      lean: 10,
      leftHand: [4, 9, 7],
      rightHand: [-4, 9, 7],
      magic: 2.6,
      circle: 7,
      eyes: "shut",
    }),
    pose({ ...GHOST, ghost: 1, circle: 10 }),
    pose({ ...GHOST, ghost: 2, circle: 12 }),
    pose({ ...GHOST, ghost: 2, circle: 7 }),
    pose({ ...GHOST, bob: -1, ghost: 1, circle: 10 }),
    pose({ bob: -2, lean: 8, leftHand: [8, 3, 5], rightHand: [-8, 3, 5], lift: 0.6, circle: 6 }),
  ][Math.floor((frame / count) * 6)]!;

/**
 * The weapon points up and across to the figure's left, since +x is left. The left foot stands in
 * front and the right one behind.
 */
const GUARD = pose({
  bob: -1,
  lean: 6,
  twist: 15,
  leftHand: [4.5, 8, 8],
  rightHand: [-6, 7, 6],
  blade: [0.75, 0.62, 0.25],
  leftFoot: [4, 0, 3],
  rightFoot: [-4, 0, -2.5],
});
/**
 * Only bob differs, so the feet stay planted while the hands, which are relative to the hip, sink
 * with the body. Bob is rounded to whole pixels: 4 frames give -1, -1, -2, -1, because -1.5 rounds
 * up to -1.
 */
export const guard = cycle(GUARD, pose({ bob: -2 }, GUARD));

/**
 * The base for the first pose of guardBreak, which keeps its twist, feet and blade but replaces
 * the lean and the shield hand. It stands higher than COVER, with a bob of -2 instead of -6.
 */
const SHIELD = pose({
  bob: -2,
  lean: 7,
  twist: -14,
  leftHand: [2.6, 8.4, 9.6],
  rightHand: [-8, 5, 0],
  blade: [-0.7, 0.6, 0.3],
  leftFoot: [3.8, 0, 3.4],
  rightFoot: [-4, 0, -3],
});
/** Crouches behind the shield with only the eyes visible, and the sword over the shoulder. */
const COVER = pose({
  bob: -6,
  lean: 14,
  twist: -24,
  nod: 4,
  leftHand: [0.6, 13, 9.6],
  rightHand: [-10, 13, -3],
  blade: [-0.62, 0.76, -0.2],
  leftFoot: [4.6, 0, 6],
  rightFoot: [-5, 0, -6],
  rightToe: 45,
});
/**
 * With 6 frames, bob runs -6, -6, -7, -7, -7, -6, and the next loop starts at -6 again. Frame 0 is
 * COVER itself, which is also the first pose of shieldImpact, so a change to COVER affects both
 * actions.
 */
export const shieldBlock = cycle(COVER, pose({ bob: -7 }, COVER));
/** The hit creates sparks and pushes the figure back a step. */
export const shieldImpact: Action = (frame, count) =>
  [
    COVER,
    pose({ forward: -2, lean: -4, burst: { at: "shield", from: 4, to: 11 }, eyes: "shut" }, COVER),
    pose(
      {
        bob: -3,
        forward: -6,
        lean: -14,
        nod: 8,
        leftHand: [4, 12, 7],
        rightHand: [-11, 8, -3],
        leftFoot: [4, 2, 7],
        burst: { at: "shield", from: 9, to: 16 },
        lift: -0.4,
        eyes: "hurt",
      },
      COVER,
    ),
    pose({ bob: -5, forward: -5, lean: 4, eyes: "hurt" }, COVER),
    pose({ forward: -2 }, COVER),
  ][Math.floor((frame / count) * 5)]!;
/**
 * Only the first pose builds on SHIELD. The others start from REST, so the twist of -14 unwinds to
 * 0 while the left hand swings outward and back, opening the guard. With 5 frames, frame 1 is
 * halfway there: lean is -14 and twist -7. The last pose is still low, with a bob of -3, so the
 * figure hasn't fully straightened up when the action ends.
 */
export const guardBreak = through(
  pose({ forward: -1, lean: -8, leftHand: [6, 10, 7], eyes: "hurt" }, SHIELD),
  pose({
    bob: 0,
    forward: -3,
    lean: -20,
    nod: 10,
    tip: -6,
    leftHand: [11, 12, 0],
    rightHand: [-10, 9, -1],
    blade: [-0.9, 0.3, 0],
    leftFoot: [4, 1, 4],
    rightFoot: [-4, 0, -3],
    eyes: "hurt",
  }),
  pose({
    bob: -3,
    forward: -3,
    lean: 8,
    leftHand: [9, 3, 3],
    rightHand: [-9, 3, 3],
    leftFoot: [4, 0, 3],
    rightFoot: [-4, 0, -3],
    eyes: "shut",
  }),
);

/** Loses balance and falls onto one knee. Bosses only fall to the ground at the end. */
export const stagger = through(
  pose({
    forward: -2,
    lean: -14,
    nod: 8,
    leftHand: [10, 8, 2],
    rightHand: [-10, 8, 2],
    blade: [-0.9, 0.2, 0.3],
  }),
  pose({
    bob: -5,
    lean: 20,
    nod: 8,
    leftHand: [8, 1, 6],
    rightHand: [-6, 2, 8],
    blade: [-0.2, -0.1, 0.75],
    leftFoot: [4, 0, 4],
    rightFoot: [-4, 0, -5],
    rightToe: 45,
  }),
  pose({
    bob: -3,
    lean: 12,
    leftHand: [8, 2, 5],
    rightHand: [-7, 3, 6],
    leftFoot: [4, 0, 3],
    rightFoot: [-4, 0, -3],
  }),
);
