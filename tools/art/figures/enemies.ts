/*
 * Holds the looks and animations of the enemies as data, which the person renderer and the hand
 * table combine. A look supplies colors, proportions and garments, and an action supplies the pose
 * for a frame number and a frame count. Both tables are joined by their keys, except that
 * `grave_warden` has actions but no entry in `ENEMIES`. His look depends on the action and the
 * frame, so callers have to ask `wardenLook`. In a phase transition of six frames, frames 0 to 2
 * show the calm look and frames 3 to 5 the raging one.
 */
import { armedFor, PERSON, ROBED } from "./cast";
import type { Look } from "./figure";
import { CALM_ACTIONS } from "./poses/actions";
import * as activities from "./poses/activities";
import * as attacks from "./poses/attacks";
import { idle, shamble, shambleIdle } from "./poses/gaits";
import { type Action, pose, through } from "./poses/pose";
import * as reactions from "./poses/reactions";
import * as spells from "./poses/spells";
import { antlerHelm, helm, plate, wardenArmor } from "./wardrobe/armor";
import { cloak, dress } from "./wardrobe/clothes";
import {
  boneCollar,
  boneSpine,
  leafCrown,
  mushroomCap,
  overgrowth,
  rags,
  sporeBody,
  thorns,
} from "./wardrobe/enemies";
import { hood } from "./wardrobe/headwear";
import { traces } from "./wardrobe/traces";
import { shield, staff, sword } from "./wardrobe/weapons";

/**
 * With these values, `drawHead` leaves out the face and the ears, and `faceStamps` draws `SLITS`
 * in tone 4 of the `eyes` ramp. The spread has to come after `PERSON` or `ROBED`, because later
 * fields win.
 */
const HELMED = { hasEars: false, hasFace: false, hasSlitEyes: true } as const;

/**
 * Each entry starts from a base look, which has to be spread first or it would undo the overrides.
 * `posePerson` runs `clothes` in order before it draws the head, and `headwear` after the hair.
 */
export const ENEMIES = {
  shambler: {
    ...PERSON,
    skin: "zombie",
    hair: "moss",
    hairStyle: "none",
    traces: { edge: "bone", tail: "bone" },
    eyes: "scarlet",
    top: "bark",
    sleeve: "zombie",
    neck: "plum",
    legs: "rust",
    boots: "bark",
    clothes: [rags("plum"), thorns, traces],
    headwear: [leafCrown],
  },
  armored: {
    ...PERSON,
    ...HELMED,
    hairStyle: "none",
    eyes: "wisp",
    top: "iron",
    sleeve: "iron",
    boots: "iron",
    glove: "rust",
    neck: "ink",
    legs: "bark",
    lying: 25,
    wide: 1.06,
    clothes: [
      plate({ cloth: "moss", trim: "rust" }),
      shield({ ramp: "moss", rim: "iron", emblem: "rust" }),
      traces,
    ],
    headwear: [helm({ ramp: "iron", trim: "rust" }), overgrowth],
    weapon: armedFor(
      [/defeat/, () => {}],
      [/./, sword({ blade: "silver", hilt: "bark", length: 18, width: 1.6 })],
    ),
  },
  grave_caller: {
    ...ROBED,
    holdsPole: true,
    ...HELMED,
    skin: "bone",
    hairStyle: "none",
    traces: { edge: "wisp", tail: "plum" },
    eyes: "wisp",
    top: "obsidian",
    sleeve: "plum",
    sleeveWidth: 3.8,
    magic: "wisp",
    clothes: [dress({ trim: "wisp", stole: "plum", flare: 8.4 }), boneCollar, boneSpine, traces],
    headwear: [hood({ ramp: "obsidian", lining: "plum", isDeep: true })],
    weapon: armedFor([/defeat/, () => {}], [/./, staff({ wood: "bone", gem: "wisp", isSkull: true })]),
  },
  spitter: {
    ...PERSON,
    skin: "bone",
    hairStyle: "none",
    traces: { edge: "cream", tail: "rose" },
    eyes: "plum",
    top: "rose",
    sleeve: "bone",
    legs: "bone",
    boots: "plum",
    lying: 24,
    magic: "wisp",
    hasEars: false,
    wide: 1.05,
    clothes: [sporeBody, traces],
    headwear: [mushroomCap("plum")],
  },
} as const satisfies Record<string, Look>;

/**
 * `fire` selects colors that belong together: `wisp` gives wisp magic and wisp and clover traces,
 * `ember` gives flame magic and flame and ember traces. It also goes to the armor and the blade.
 * Poses stay in unscaled body units, and `zoom` enlarges them at the end: a projected offset of 4
 * becomes 7.4 pixels.
 */
const warden = (fire: "wisp" | "ember", cloth: "clover" | "scarlet"): Look => ({
  ...PERSON,
  hasEars: false,
  zoom: 1.85,
  stride: 0.75,
  reach: 21,
  hasFace: false,
  wide: 1.2,
  hairStyle: "none",
  top: "obsidian",
  sleeve: "obsidian",
  legs: "ink",
  boots: "obsidian",
  glove: "gold",
  neck: "ink",
  magic: fire === "wisp" ? "wisp" : "flame",
  traces: fire === "wisp" ? { edge: "wisp", tail: "clover" } : { edge: "flame", tail: "ember" },
  clothes: [
    cloak({ ramp: cloth, length: 19 }),
    wardenArmor({ metal: "obsidian", trim: "gold", fire }),
    traces,
  ],
  headwear: [antlerHelm({ metal: "obsidian", trim: "gold", antlers: "bone" })],
  weapon: armedFor([/defeat|relieved/, () => {}], [/./, sword({ length: 13.6, blade: fire, width: 1.6 })]),
});

/** The boss, and his form at low health. */
const WARDEN = { calm: warden("wisp", "clover"), raging: warden("ember", "scarlet") } as const;

/** The boss's armor changes halfway through the transition to phase 2. */
export const wardenLook = (action: string, frame: number, count: number): Look =>
  action.startsWith("phase2") || (action === "phase-transition" && frame >= count / 2)
    ? WARDEN.raging
    : WARDEN.calm;

/**
 * The body leans back while `magic` grows from 1.4 to 2.6, then tips from -12 to 18 as `magic`
 * peaks at 4. The second pose has the same lean, nod and magic as the last pose of `charge`, so
 * the two belong together.
 */
const SPIT = through(
  pose({ lean: -6, nod: -6, leftHand: [8, 8, 3], rightHand: [-8, 8, 3], magic: 1.4 }),
  pose({ bob: 1, lean: -12, nod: -10, leftHand: [9, 10, 1], rightHand: [-9, 10, 1], magic: 2.6 }),
  pose({ bob: -2, forward: 2, lean: 18, leftHand: [6, 9, 9], rightHand: [-6, 9, 9], magic: 4, lift: 1 }),
  pose({ bob: -1, lean: 8, leftHand: [7, 4, 5], rightHand: [-7, 4, 5], lift: 0.4 }),
);

/**
 * The base of two neighboring poses in the phase transition, which differ mainly in `circle` (20,
 * then 24). The hands are at height 13 of the torso, above the shoulders, which `drawArm` puts at
 * 10.4.
 */
const ROAR = pose({
  bob: 1,
  lean: -10,
  nod: -8,
  leftHand: [11, 13, 1],
  rightHand: [-11, 13, 1],
  blade: [-0.7, 0.7, 0],
});

/** Frames of the relieved Warden: he reads the roster, looks up and sits down, and the light in his eyes fades. */
const ROSTER = pose({ lean: 4, nod: 14, leftHand: [4, 6, 8], rightHand: [-4, 6, 8], held: "book" });
/**
 * `buildSkeleton` puts the hip at 12 + `tall` / 2 + `bob`, so a `bob` of -11 leaves it just above
 * the ground. The feet have to reach far forward to stretch the legs out: the Warden's `stride` of
 * 0.75 shortens 17 and 15 to 12.75 and 11.25.
 */
const SEATED = pose({
  bob: -11,
  lean: 4,
  nod: 6,
  leftHand: [6, 3, 7],
  rightHand: [-5, 3, 7],
  leftFoot: [5, 1, 17],
  rightFoot: [-5, 1, 15],
  leftToe: -50,
  rightToe: -50,
  held: "book",
});
/**
 * The first three frames build on `ROSTER` and the last two on `SEATED`, and both bases hold the
 * book.
 */
const RELIEVED = [
  ROSTER,
  pose({ nod: -6, lean: -2, leftHand: [5, 4, 7], rightHand: [-5, 4, 7] }, ROSTER),
  pose({ bob: -5, lean: 18, nod: 4, leftFoot: [4, 0, 5], rightFoot: [-4, 0, 3] }, ROSTER),
  SEATED,
  pose({ nod: 14, eyes: "shut" }, SEATED),
];

/** Actions that undead and wild enemies animate differently from people. */
export const ENEMY_ACTIONS: Readonly<Record<string, Readonly<Record<string, Action>>>> = {
  shambler: { ...CALM_ACTIONS, idle: shambleIdle, walk: shamble, attack: attacks.claws },
  armored: { ...CALM_ACTIONS, attack: attacks.swordCut, "heavy-attack": attacks.overhead },
  grave_caller: { ...CALM_ACTIONS, attack: attacks.swordCut, summon: spells.summon },
  spitter: {
    ...CALM_ACTIONS,
    attack: attacks.headbutt,
    charge: through(
      pose({ lean: -4, leftHand: [7, 6, 5], rightHand: [-7, 6, 5], magic: 1 }),
      pose({ bob: 1, lean: -12, nod: -10, leftHand: [9, 9, 2], rightHand: [-9, 9, 2], magic: 2.6 }),
    ),
    release: SPIT,
  },
  grave_warden: {
    ...CALM_ACTIONS,
    turn: activities.turnAround,
    "basic-attack": attacks.swordCut,
    "heavy-attack": attacks.overhead,
    "ranged-attack": spells.cast,
    summon: spells.summon,
    stagger: reactions.stagger,
    "phase-transition": through(
      pose({
        bob: -5,
        lean: 22,
        nod: 8,
        leftHand: [8, 4, 5],
        rightHand: [-7, 4, 6],
        blade: [-0.2, -0.1, 0.8],
      }),
      pose({ bob: -5, lean: 18, leftHand: [7, 4, 7], rightHand: [-7, 4, 7], circle: 12, magic: 2 }),
      pose({ circle: 20 }, ROAR),
      pose({ bob: 0, circle: 24, lift: 1 }, ROAR),
      pose({ lean: 6, leftHand: [9, 4, 4], rightHand: [-9, 4, 4] }),
    ),
    "phase2-idle": (frame, count) => ({
      ...idle(frame, count),
      lean: 8,
      leftHand: [9, 4, 4],
      rightHand: [-9, 4, 4],
      lift: 0.5,
    }),
    "phase2-attack1": attacks.swordBackCut,
    "phase2-attack2": attacks.whirl,
    // Picks a finished pose by its index and ignores the frame count. The sheet may therefore have
    // at most five frames: index 5 would return undefined, which the `!` hides from the type
    // checker, and `posePerson` would throw.
    relieved: (frame) => RELIEVED[frame]!,
  },
};
