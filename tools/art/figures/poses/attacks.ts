/*
 * Turns a few key poses into attack animations whose hit falls in the frames in which the game
 * checks for contact. An Action made by `attack` asks `attackPhases` how the frame count is split,
 * then blends the two poses that belong to the phase of the current frame. `thrust` makes such an
 * Action for a given weapon length, and `whirl` computes its own hit but borrows the rest from
 * `swordCut`. Nothing is remembered between frames, so they can be asked for in any order.
 */
import { attackPhases } from "@halvane/shared/content/starter/figures/action-phases";
import { type Action, between, type Pose, pose, REST } from "./pose";

/**
 * The poses work in pairs: ready to windUp, strike to follow, recover to ready. Nothing blends
 * windUp into strike or follow into recover, so the figure changes between those within a single
 * frame.
 */
interface AttackPoses {
  /**
   * Used twice, as the start of the wind-up and as the goal of the recovery. Without it, REST is
   * used. `swordBackCut` sets the same bob, forward, twist and lean as the recovery of `swordCut`,
   * so the second cut can continue from the first.
   */
  readonly ready?: Pose;
  /**
   * Reached in full in the last frame before the hit.
   */
  readonly windUp: Pose;
  /**
   * Belongs to the first active frame, so the weapon should already be at the target here.
   */
  readonly strike: Pose;
  /**
   * Reached in the last active frame. If there is just one, the blend stays at `strike`, which is
   * why `greatswordSweep` can give REST here.
   */
  readonly follow: Pose;
  /**
   * Starts the recovery, in the first frame after the hit, and then gives way to `ready`.
   */
  readonly recover: Pose;
}

/**
 * An attack: wind-up, hit, follow-through and recovery. The hit is in the frames in which the game checks for
 * contact.
 */
const attack =
  ({ ready = REST, windUp, strike, follow, recover }: AttackPoses): Action =>
  (frame, count) => {
    // The same split has to serve the picture and the contact check, so the phase lengths are
    // asked for here and not written into the attacks.
    const { startupFrames, activeFrames } = attackPhases(count);
    // Position within the active frames, negative during the wind-up. With 3 startup and 2 active
    // frames, frame 2 gives -1, frame 3 gives 0 and frame 4 gives 1.
    const struck = frame - startupFrames.length;
    // Position within the recovery, negative until the hit is over. In the same example frame 4
    // gives -1 and frame 5 gives 0.
    const recovered = struck - activeFrames.length;
    // The offsets make the first frame move visibly and the last one arrive exactly at `windUp`:
    // with 3 startup frames the shares are 1.4 / 3.4 = 0.41, then 0.71, then 1.
    if (struck < 0) return between(ready, windUp, (frame + 1.4) / (startupFrames.length + 0.4));
    // Two active frames give the shares 0 and 1, three give 0, 0.5 and 1. With one active frame
    // the divisor would be 0, so `Math.max` keeps it at 1 and the share is 0.
    if (recovered < 0) return between(strike, follow, struck / Math.max(1, activeFrames.length - 1));
    // Frames that remain for the recovery. This line is reached only after the hit, so for a frame
    // below `count` at least one is left and the division below is sound.
    const left = count - startupFrames.length - activeFrames.length;
    // The share stops short of 1: with 3 frames left it is 0, 0.33 and 0.67. The step to `ready`
    // itself is left to whatever plays next.
    return between(recover, ready, recovered / left);
  };

/**
 * Wide footing with the left foot in front, shared by many strikes so that the feet stay planted
 * from strike to follow-through. Where it is spread into a pose, foot values written before it
 * would be replaced.
 */
const STANCE = { leftFoot: [3.4, 0, 5], rightFoot: [-3.6, 0, -4.5] } as const;

/** A cut from the right side to the left. */
export const swordCut = attack({
  windUp: pose({
    bob: -3,
    forward: -3,
    twist: -24,
    lean: -14,
    opening: [50, 0],
    rightHand: [-16, 17, -3],
    blade: [-0.52, 0.8, -0.3],
    leftHand: [8, 8, 8],
    leftFoot: [3.8, 0, 6],
    rightFoot: [-4.6, 0, -4],
    lift: 0.1,
  }),
  strike: pose({
    bob: -1,
    forward: 2,
    twist: 12,
    lean: 12,
    rightHand: [-4.5, 8.5, 9],
    blade: [-0.72, 0.05, 0.72],
    leftHand: [8.5, 5, -2],
    ...STANCE,
    arc: { from: -150, to: -28 },
    lift: 0.8,
    sway: -0.6,
  }),
  follow: pose({
    bob: -2,
    forward: 3,
    twist: 38,
    lean: 13,
    rightHand: [3, 5, 9],
    blade: [0.9, -0.15, 0.35],
    leftHand: [8.5, 5, -4],
    ...STANCE,
    arc: { from: -75, to: 70 },
    lift: 0.9,
    sway: 0.6,
  }),
  recover: pose({
    bob: -1,
    forward: 1,
    twist: 14,
    lean: 5,
    rightHand: [-5, 4, 6],
    blade: [0.25, -0.4, 0.9],
    leftHand: [8, 4, 0],
    leftFoot: [3.2, 0, 3],
    rightFoot: [-3.4, 0, -2],
    lift: 0.4,
  }),
});

/** A wide arc with a long blade, and a single frame that hits. */
export const greatswordSweep = attack({
  windUp: pose({
    bob: -3,
    forward: -3,
    twist: -44,
    lean: -8,
    opening: [30, 0],
    rightHand: [-11, 13, -6],
    leftHand: [-5, 13, 3],
    blade: [-0.75, 0.5, -0.45],
    leftFoot: [3.8, 0, 6],
    rightFoot: [-4.4, 0, -4],
  }),
  strike: pose({
    bob: -2,
    forward: 3,
    twist: 20,
    lean: 14,
    rightHand: [-1, 7, 10],
    leftHand: [3, 6, 9],
    blade: [0.3, -0.05, 0.95],
    ...STANCE,
    arc: { from: -130, to: 40 },
    lift: 1,
  }),
  follow: REST,
  recover: pose({
    bob: -3,
    forward: 2,
    twist: 34,
    lean: 14,
    rightHand: [3, 2, 8],
    leftHand: [6, 2, 6],
    blade: [0.8, -0.5, 0.3],
    ...STANCE,
    lift: 0.4,
  }),
});

/** A cut back from the left side to the right. */
export const swordBackCut = attack({
  ready: pose({
    bob: -1,
    forward: 1,
    twist: 14,
    lean: 5,
    rightHand: [-3, 5, 7],
    blade: [0.6, -0.2, 0.8],
    leftHand: [8, 4, 0],
  }),
  windUp: pose({
    bob: -3,
    forward: -3,
    twist: 40,
    lean: -8,
    rightHand: [7, 11, 6],
    blade: [0.9, 0.42, -0.1],
    leftHand: [9, 5, -4],
    leftFoot: [4.4, 0, -5],
    rightFoot: [-3.6, 0, 5],
  }),
  strike: pose({
    bob: -1,
    forward: 2,
    twist: 4,
    lean: 11,
    rightHand: [-3, 8, 9.5],
    blade: [0.5, 0.1, 0.86],
    leftHand: [8, 5, -2],
    leftFoot: [3.4, 0, -4.5],
    rightFoot: [-3.6, 0, 5],
    arc: { from: 130, to: 20 },
    lift: 0.8,
    sway: 0.6,
  }),
  follow: pose({
    bob: -1,
    forward: 3,
    twist: -30,
    lean: 9,
    rightHand: [-10, 8, 4],
    blade: [-0.95, 0.1, 0.3],
    leftHand: [7, 5, 4],
    leftFoot: [3.4, 0, -4.5],
    rightFoot: [-3.6, 0, 5],
    arc: { from: 60, to: -80 },
    lift: 0.9,
    sway: -0.6,
  }),
  recover: pose({
    bob: -1,
    forward: 1,
    twist: -12,
    lean: 5,
    rightHand: [-8, 5, 5],
    blade: [-0.6, -0.2, 0.8],
    leftHand: [8, 4, 2],
    rightFoot: [-3.4, 0, 2],
  }),
});

/** A vertical cut from above the head. */
export const overhead = attack({
  windUp: pose({
    bob: -2,
    forward: -3,
    lean: -16,
    nod: -6,
    opening: [40, 0],
    rightHand: [-12, 21, -4],
    leftHand: [-2, 21, -1],
    blade: [-0.54, 0.56, -0.7],
    leftFoot: [3.8, 0, 6],
    rightFoot: [-4.4, 0, -4],
  }),
  strike: pose({
    bob: -1,
    forward: 3,
    lean: 14,
    rightHand: [-3.4, 12, 10],
    leftHand: [1, 10, 9.5],
    blade: [-0.1, 0.55, 0.83],
    ...STANCE,
    arc: { from: -150, to: -10, roll: 40 },
    lift: 0.9,
  }),
  follow: pose({
    bob: -3,
    forward: 3,
    lean: 22,
    nod: -8,
    rightHand: [-2.6, 5, 9.6],
    leftHand: [1.6, 4, 9],
    blade: [-0.05, -0.16, 0.98],
    ...STANCE,
    arc: { from: -95, to: 62, roll: 40 },
    burst: { at: "ground", from: 3, to: 7.5 },
    lift: 1,
  }),
  recover: pose({
    bob: -2,
    forward: 2,
    lean: 12,
    rightHand: [-4, 5, 7.6],
    leftHand: [3, 5, 7.6],
    blade: [-0.1, -0.16, 0.98],
    ...STANCE,
    lift: 0.3,
  }),
});

/** A thrust straight ahead. `length` is the weapon's length. */
export const thrust = (length: number) =>
  attack({
    windUp: pose({
      bob: -3,
      forward: -4,
      twist: -16,
      lean: -13,
      bank: 16,
      opening: [50, -26],
      rightHand: [-16, 17, -4],
      leftHand: [8, 9, 9],
      blade: [-0.45, 0.86, 0.1],
      leftFoot: [3.8, 0, 7],
      rightFoot: [-4.6, 0, -4],
    }),
    strike: pose({
      bob: -2,
      forward: 4,
      twist: 26,
      aiming: -64,
      lean: 14,
      rightHand: [-6.5, 9, 10],
      leftHand: [8, 4, -5],
      blade: [-0.1, 0, 1],
      ...STANCE,
      lift: 1,
      streak: [length + 1, length + 10],
    }),
    follow: pose({
      bob: -2,
      forward: 5,
      twist: 30,
      aiming: -64,
      lean: 15,
      rightHand: [-6.5, 9, 10.5],
      leftHand: [8, 4, -5],
      blade: [-0.1, 0, 1],
      ...STANCE,
      lift: 0.8,
      streak: [length + 2, length + 7],
    }),
    recover: pose({
      bob: -1,
      forward: 2,
      twist: 8,
      lean: 6,
      rightHand: [-6, 5, 6],
      leftHand: [7, 4, 2],
      blade: [0, -0.2, 1],
      leftFoot: [3.2, 0, 3],
      rightFoot: [-3.4, 0, -2],
    }),
  });

/** A downward slash with both claws. */
export const claws = attack({
  ready: pose({ lean: 8, nod: 4, leftHand: [6, 7, 7], rightHand: [-6, 6, 7] }),
  windUp: pose({
    bob: 0,
    forward: -4,
    lean: -18,
    nod: -6,
    tip: -6,
    opening: [50, 50],
    leftHand: [14, 20, 0],
    rightHand: [-14, 21, 0],
    leftFoot: [4, 0, 5],
    rightFoot: [-4.4, 0, -4],
  }),
  strike: pose({
    bob: -1,
    forward: 3,
    lean: 18,
    nod: -8,
    leftHand: [4, 11, 9.5],
    rightHand: [-4, 11, 9.5],
    ...STANCE,
    arc: { from: -120, to: -5, roll: 42, isClawed: true },
    lift: 0.9,
  }),
  follow: pose({
    bob: -3,
    forward: 3.4,
    lean: 24,
    nod: -10,
    leftHand: [1.5, 3, 9],
    rightHand: [-1.5, 3, 9],
    ...STANCE,
    arc: { from: -75, to: 55, roll: 42, isClawed: true },
    lift: 0.9,
  }),
  recover: pose({ bob: -2, forward: 2, lean: 14, leftHand: [5, 3, 7], rightHand: [-5, 3, 7], ...STANCE }),
});

/** A push with the whole body behind the shield. */
export const shieldBash = attack({
  windUp: pose({
    bob: -4,
    forward: -3,
    twist: 50,
    lean: -6,
    tip: 6,
    leftHand: [11, 6, -4],
    rightHand: [-8, 8, 7],
    blade: [-0.5, 0.8, 0.2],
    leftFoot: [4.4, 0, -5],
    rightFoot: [-3.6, 0, 5],
  }),
  strike: pose({
    bob: -2,
    forward: 5,
    twist: -34,
    lean: 24,
    leftHand: [0, 10, 12],
    rightHand: [-9, 6, -5],
    blade: [-0.9, 0.3, -0.3],
    leftFoot: [3.4, 0, 8],
    rightFoot: [-3.6, 0, -6],
    burst: { at: "shield", from: 8, to: 15 },
    lift: 1.2,
  }),
  follow: pose({
    bob: -2,
    forward: 6,
    twist: -38,
    lean: 26,
    leftHand: [-0.6, 10, 12],
    rightHand: [-9, 6, -6],
    blade: [-0.9, 0.3, -0.4],
    leftFoot: [3.4, 0, 8],
    rightFoot: [-3.6, 0, -6],
    burst: { at: "shield", from: 9, to: 18 },
    lift: 0.9,
  }),
  recover: pose({
    bob: -1,
    forward: 2,
    twist: -10,
    lean: 8,
    leftHand: [5, 8, 8],
    rightHand: [-7, 4, 2],
    blade: [-0.6, 0.8, 0.3],
    ...STANCE,
  }),
});

/** An attack with the head, which comes down like a hammer. */
export const headbutt = attack({
  windUp: pose({
    bob: 0,
    forward: -4,
    lean: -24,
    nod: -20,
    leftHand: [13, 10, -3],
    rightHand: [-13, 10, -3],
    leftFoot: [3.6, 0, 5],
    rightFoot: [-4, 0, -4],
  }),
  strike: pose({
    bob: -2,
    forward: 3,
    lean: 26,
    nod: 4,
    leftHand: [8, 6, -5],
    rightHand: [-8, 6, -5],
    ...STANCE,
    lift: 1,
    burst: { at: "head", from: 14, to: 20 },
  }),
  follow: pose({
    bob: -4,
    forward: 4,
    lean: 30,
    nod: 6,
    leftHand: [8, 5, -5],
    rightHand: [-8, 5, -5],
    ...STANCE,
    lift: 0.8,
    burst: { at: "head", from: 16, to: 23 },
  }),
  recover: pose({ bob: -2, forward: 2, lean: 14, nod: 2, ...STANCE }),
});

/** A swing with the weapon stretched out, almost all the way around the body. */
export const whirl: Action = (frame, count) => {
  // Uses the same split as `attack`, so the borders between this swing and the borrowed wind-up
  // and recovery match those inside `swordCut`.
  const { startupFrames, activeFrames } = attackPhases(count);
  const struck = frame - startupFrames.length;
  // Frame and count are passed on unchanged, which lets `swordCut` find the same phase. Its own
  // strike and follow poses never show here, because active frames do not take this path.
  if (struck < 0 || struck >= activeFrames.length) return swordCut(frame, count);
  // Progress through the swing from 0 to 1; three active frames give 0, 0.5 and 1.
  const turn = struck / (activeFrames.length - 1);
  // Hands and blade stay fixed, and the turning body carries the weapon round. With three active
  // frames the twist goes -60, -5, 50, while the arc runs from -170 to 10 at first and from -110
  // to 140 at the end, so the trail widens from 180 to 250. `sway` swings from 1 to -1, and the
  // figure rises only in the second active frame.
  return pose({
    bob: struck === 1 ? 1 : -1,
    forward: 3,
    lean: 9,
    twist: -60 + turn * 110,
    rightHand: [-9, 8, 5],
    blade: [-0.75, 0.05, 0.7],
    leftHand: [9, 7, -3],
    ...STANCE,
    arc: { from: -170 + turn * 60, to: 10 + turn * 130 },
    lift: 1.1,
    sway: 1 - turn * 2,
  });
};
