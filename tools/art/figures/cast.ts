/*
 * Defines the looks of the heroes as plain data. Each hero spreads one of two base looks and
 * overrides some fields, then adds garments for clothes, headwear and the weapon. A weapon isn't
 * fixed: it is a function from an action's name to a garment, built from ordered patterns.
 * Garments that take options are made by a call such as `tunic({ trim: "gold" })`, while others,
 * such as `sheath`, are listed directly.
 */
import { facesOf } from "./face-features";
import type { Garment, Look } from "./figure";
import { plate, shoulderPlate } from "./wardrobe/armor";
import { cloak, dress, quiver, scarf, sheath, tunic } from "./wardrobe/clothes";
import { hairBand } from "./wardrobe/hair";
import { beard, wizardHat } from "./wardrobe/headwear";
import { traces } from "./wardrobe/traces";
import { bow, hammer, shield, spear, staff, sword } from "./wardrobe/weapons";

/**
 * The defaults for a look. Spreading is shallow and later keys win, so a hero's `clothes` or
 * `headwear` replaces the empty list here instead of adding to it. A change to a value reaches
 * each look that doesn't override it, including the robed ones.
 */
export const PERSON: Look = {
  skin: "skin",
  hair: "chestnut",
  hairStyle: "short",
  eyes: "teal",
  top: "teal",
  sleeve: "cream",
  legs: "navy",
  boots: "leather",
  magic: "glow",
  tall: 0,
  wide: 1,
  zoom: 1,
  lying: 21,
  stride: 1,
  sleeveWidth: 2.5,
  hasLegs: true,
  hasFace: true,
  hasEars: true,
  hasLashes: false,
  reach: 25,
  hasSlitEyes: false,
  clothes: [],
  headwear: [],
};
/** People in robes have no visible legs and take shorter steps. */
export const ROBED: Look = { ...PERSON, hasLegs: false, stride: 0.72, lying: 25 };

/** Returns a function that finds the weapon for an action: the first one whose pattern matches the action's name. */
export const armedFor =
  (...choices: readonly (readonly [words: RegExp, weapon: Garment])[]) =>
  (action: string): Garment | undefined =>
    choices.find(([words]) => words.test(action))?.[1];

/**
 * This also matches "greatsword", so it must come after the pattern for that word. Don't add the
 * global flag to such patterns: `test` would then remember its position between calls and skip
 * matches.
 */
const BLADE_ACTIONS = /sword|charged|guard|victory/;

/**
 * Pattern order decides the weapon. For mateo, "defeat" matches the first pair and gets a function
 * that draws nothing, while any other action falls through to `/./` and gets the sword. Heroes
 * without such a catch-all, such as tobble, get undefined for an action that no pattern matches.
 * The literal types survive because the table is checked with `satisfies` instead of being
 * annotated.
 */
export const HEROES = {
  tobble: {
    ...PERSON,
    hairStyle: "tousled",
    clothes: [tunic({ trim: "gold" }), sheath, scarf("scarlet"), traces],
    weapon: armedFor(
      [/greatsword/, sword({ length: 27, width: 2.1 })],
      [/spear/, spear()],
      [/bow/, bow()],
      [BLADE_ACTIONS, sword()],
    ),
  },
  lyra: {
    ...PERSON,
    hair: "copper",
    hairStyle: "ponytail",
    eyes: "clover",
    hasLashes: true,
    top: "rose",
    sleeve: "cream",
    legs: "leather",
    magic: "wisp",
    clothes: [
      tunic({ trim: "cream", flare: 7.4 }),
      cloak({ ramp: "clover", length: 10, clasp: "gold" }),
      quiver,
      traces,
    ],
    weapon: armedFor([/bow|shot/, bow({ tip: "clover" })], [/knife/, sword({ length: 11 })]),
  },
  mateo: {
    ...PERSON,
    skin: "tan",
    hair: "raven",
    hairStyle: "swept",
    faces: facesOf("neutral", "stubble"),
    eyes: "leather",
    top: "steel",
    sleeve: "steel",
    boots: "steel",
    glove: "leather",
    neck: "navy",
    lying: 25,
    clothes: [plate({ cloth: "navy", trim: "gold" }), shield({ ramp: "navy" }), traces],
    weapon: armedFor([/interaction|defeat/, () => {}], [/./, sword({ length: 18 })]),
  },
  nadia: {
    ...ROBED,
    holdsPole: true,
    skin: "umber",
    hair: "obsidian",
    hairStyle: "long",
    faces: facesOf("neutral", "", true),
    glasses: "gold",
    traces: { edge: "glow", tail: "plum" },
    eyes: "teal",
    hasLashes: true,
    top: "plum",
    sleeve: "plum",
    sleeveWidth: 3.6,
    magic: "glow",
    clothes: [dress({ trim: "gold", collar: "gold", flare: 8.4 }), traces],
    headwear: [wizardHat()],
    weapon: armedFor([/research|interaction|defeat|item/, () => {}], [/./, staff()]),
  },
  orin: {
    ...ROBED,
    holdsPole: true,
    skin: "skin",
    hair: "silver",
    hairStyle: "mane",
    faces: facesOf("weary"),
    traces: { edge: "wisp", tail: "teal" },
    eyes: "navy",
    top: "cream",
    sleeve: "cream",
    sleeveWidth: 3.6,
    magic: "wisp",
    clothes: [dress({ trim: "gold", stole: "teal", flare: 8.4 }), traces],
    headwear: [beard("silver", 8)],
    weapon: armedFor([/medical|interaction|defeat/, () => {}], [/./, staff({ wood: "bark", gem: "wisp" })]),
  },
  rosa: {
    ...PERSON,
    skin: "tan",
    hair: "raven",
    hairStyle: "bun",
    traces: { edge: "flame", tail: "ember" },
    eyes: "clover",
    hasLashes: true,
    wide: 1.1,
    top: "cream",
    sleeve: "cream",
    glove: "leather",
    legs: "navy",
    magic: "flame",
    clothes: [tunic({ apron: "rust" }), shoulderPlate("steel"), traces],
    headwear: [hairBand("scarlet")],
    weapon: armedFor([/hammer|overhead|guard|repair|victory/, hammer]),
  },
} as const satisfies Record<string, Look>;
