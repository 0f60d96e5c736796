import type { Garment } from "../../figures/figure";
import { bowRelease } from "../../figures/poses/activities";
import * as attacks from "../../figures/poses/attacks";
import { type Action, pose, through } from "../../figures/poses/pose";
import { quiver } from "../../figures/wardrobe/clothes";
import * as tools from "../../figures/wardrobe/tools";
import { bow, shield, spear, staff, sword } from "../../figures/wardrobe/weapons";

/** A weapon and its animations. */
export interface Arms {
  readonly attack: Action;
  readonly weapon?: Garment;
  /** Gear that belongs to the weapon and is always worn. */
  readonly gear?: readonly Garment[];
  /** Whether the weapon is so long that it is carried upright. */
  readonly isPole?: boolean;
  /** Whether spells start from the weapon. */
  readonly isFocus?: boolean;
  /** Whether the weapon is a bow. Bows are too wide to carry in the hand. */
  readonly isBow?: boolean;
}

/** Turns the body to reach further, because the arms are short. */
const STRIKE = pose({
  bob: -1,
  forward: 4,
  twist: 56,
  aiming: -56,
  lean: 8,
  nod: 4,
  rightHand: [-15, 10.4, 6.4],
  leftHand: [8, 6, -5],
  leftFoot: [3.4, 0, 6],
  rightFoot: [-3.6, 0, -6],
  rightToe: 30,
  lift: 1,
});
/** The fist moves back, then the shoulder pushes it forward. */
const punch: Action = through(
  pose({
    bob: -3,
    forward: -4,
    twist: -12,
    lean: -12,
    bank: 16,
    opening: [40, -30],
    rightHand: [-16, 13, -5],
    leftHand: [9, 12, 8],
    leftFoot: [3.8, 0, 7],
    rightFoot: [-4.6, 0, -4],
  }),
  STRIKE,
  pose({ bob: -2, forward: 5, rightToe: 20, lift: 0.5 }, STRIKE),
  pose({
    bob: -1,
    forward: 1,
    twist: 8,
    lean: 5,
    rightHand: [-6, 5, 5],
    leftHand: [7, 5, 3],
    leftFoot: [3.2, 0, 2],
    rightFoot: [-3.4, 0, -2],
  }),
);

/**
 * Shortens an attack of six frames to four. The second and third frames then hit, as in all attacks of designed
 * people.
 */
const inFourFrames =
  (attack: Action): Action =>
  (frame) =>
    attack(frame + 1, 6);

/** Leans back and pulls the string with the body's weight. */
const DRAWING = { bob: -2, forward: -3, lean: -10 } as const;
/** The shot, after which the string vibrates. */
const loose: Action = (frame) => {
  const { shot, ...stance } = bowRelease([0, 1, 2, 4][frame]!, 5);
  return { ...stance, ...(frame === 0 && DRAWING), shot: shot && 5 };
};

const AIMED = pose({
  bob: -1,
  lean: 4,
  twist: 12,
  rightHand: [-4, 10, 9],
  leftHand: [0.6, 9.6, 10.4],
  blade: [0.02, 0.03, 1],
  leftFoot: [3.6, 0, 3.6],
  rightFoot: [-3.8, 0, -3.4],
  aiming: -38,
});
/** The muzzle points up until the shot, so that the gun is visible from every side. */
const RAISED = pose({
  bob: -2,
  forward: -2,
  lean: -10,
  twist: -16,
  opening: [50, 0],
  rightHand: [-15, 17, 0],
  leftHand: [8, 9, 8],
  blade: [-0.3, 0.95, 0.1],
  leftFoot: [3.8, 0, 5],
  rightFoot: [-4.4, 0, -4],
});
const shoot: Action = (frame) =>
  [
    RAISED,
    pose({ lean: -4, shot: 5, lift: 0.3 }, AIMED),
    pose({ lean: -8, rightHand: [-4, 12, 8], leftHand: [0.6, 11.6, 9.4], blade: [0.02, 0.24, 1] }, AIMED),
    pose({ rightHand: [-6, 6, 7], leftHand: [2, 6.6, 8], blade: [0.1, -0.3, 0.9] }, AIMED),
  ][frame]!;

/** Limits the height of the right hand, because the small frame ends just above the head. */
export const handBelow =
  (top: number, action: Action): Action =>
  (frame, count) => {
    const stance = action(frame, count);
    const [x, y, z] = stance.rightHand;
    return { ...stance, rightHand: [x, Math.min(y, top), z] };
  };

const swing = (weapon: Garment, more: Partial<Arms> = {}): Arms => ({
  attack: handBelow(14, inFourFrames(attacks.swordCut)),
  weapon,
  ...more,
});
const smash = (weapon: Garment): Arms => ({
  attack: (frame, count) => ({
    ...handBelow(14, inFourFrames(attacks.overhead))(frame, count),
    burst: undefined,
  }),
  weapon,
});
const stab = (weapon: Garment, length: number, more: Partial<Arms> = {}): Arms => ({
  attack: handBelow(14, inFourFrames(attacks.thrust(length))),
  weapon,
  ...more,
});
const gun = (weapon: Garment): Arms => ({ attack: shoot, weapon });

const CARRIED = spear({ length: 11, back: 9 });
const LEVELLED = spear({ length: 10, back: 7 });
/** Hides the rear half of a lowered spear, which wouldn't fit into the frame. */
const halfHeld: Garment = (figure) => (figure.pose.blade[1] > 0.9 ? CARRIED : LEVELLED)(figure);

const LONG_CUT = handBelow(10, inFourFrames(attacks.swordCut));

export const ARMS = {
  fists: { attack: punch },
  claws: { attack: inFourFrames(attacks.claws) },
  sword: swing(sword({ length: 12.5 })),
  swordAndShield: swing(sword({ length: 12.5 }), { gear: [shield({ ramp: "blue", rim: "steel" })] }),
  greatsword: smash(sword({ length: 12.6, width: 2, hilt: "iron" })),
  rustySword: swing(sword({ length: 12, blade: "rust", hilt: "bark" })),
  machete: swing(sword({ length: 12, width: 1.7, blade: "iron", hilt: "bark" })),
  dagger: stab(sword({ length: 9, width: 1.1 }), 8),
  knife: stab(sword({ length: 8, width: 1.1, hilt: "ink" }), 7),
  spear: stab(halfHeld, 5, { isPole: true }),
  staff: swing(staff({ wood: "bark", gem: "glow", length: 0.72 }), {
    attack: LONG_CUT,
    isPole: true,
    isFocus: true,
  }),
  holyStaff: swing(staff({ wood: "blond", gem: "gold", length: 0.72 }), {
    attack: LONG_CUT,
    isPole: true,
    isFocus: true,
  }),
  cursedStaff: swing(staff({ wood: "obsidian", gem: "violet", isSkull: true, length: 0.72 }), {
    attack: LONG_CUT,
    isPole: true,
    isFocus: true,
  }),
  bow: { attack: loose, weapon: bow({ wood: "leather", tip: "gold" }), gear: [quiver], isBow: true },
  axe: swing(tools.axe),
  bat: swing(tools.bat, { attack: LONG_CUT }),
  pipe: swing(tools.pipe),
  crowbar: swing(tools.crowbar),
  wrench: swing(tools.wrench),
  sickle: swing(tools.sickle),
  baton: swing(tools.baton),
  shockBaton: swing(tools.shockBaton),
  sledge: smash(tools.sledge),
  pistol: gun(tools.firearm({ length: 7 })),
  rifle: gun(tools.firearm({ length: 11, stock: 5 })),
  taser: gun(tools.firearm({ length: 6, body: "gold", barrel: "night", flash: "cyan" })),
  projector: gun(tools.firearm({ length: 8, stock: 2, body: "steel", barrel: "cyan", flash: "flash" })),
} satisfies Record<string, Arms>;

export type ArmsName = keyof typeof ARMS;
