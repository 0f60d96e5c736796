/*
 * Assembles the description of a portrait from a design, a role and a name. Tables translate the
 * design's words into the shapes that portraits know, and small functions settle the cases where
 * age, temper, sex or headgear interact. What neither design nor role determines is chosen by a
 * random generator seeded with the name, in a fixed order: head, nose, then freckles. Skeletons
 * and machines go through the same steps, and their mask and other overrides are applied last.
 */
import type { CharacterDesign } from "@halvane/shared/content/designs/people/character-design";
import { createRandom } from "../../drawing/random";
import type { BeardName } from "../../figures/portraits/beards";
import type { BrowShapeName } from "../../figures/portraits/brows";
import type { EyeShapeName } from "../../figures/portraits/eyes";
import type { HairStyleName } from "../../figures/portraits/hair";
import type { HeadShapeName } from "../../figures/portraits/head";
import { crown } from "../../figures/portraits/headwear";
import type { MarkName } from "../../figures/portraits/marks";
import { machineFace, skullFace } from "../../figures/portraits/masks";
import type { MouthName } from "../../figures/portraits/mouths";
import type { NoseName } from "../../figures/portraits/noses";
import type { Sitter } from "../../figures/portraits/portrait";
import { KITS } from "./kits";
import type { Age, Role, Temper } from "./roles";
import { dressSitter, SITTERS_ACCESSORIES } from "./sitter-wardrobe";

interface Expression {
  readonly brows: BrowShapeName;
  readonly mouth: MouthName;
  /**
   * Turns the head. Its sign also shifts the sitter sideways by one unit.
   */
  readonly tilt: number;
}

const EXPRESSIONS: Readonly<Record<Temper, Expression>> = {
  bold: { brows: "bold", mouth: "smirk", tilt: -3 },
  calm: { brows: "calm", mouth: "calm", tilt: 0 },
  cheerful: { brows: "bold", mouth: "grin", tilt: 3 },
  curious: { brows: "cunning", mouth: "smile", tilt: 5 },
  fierce: { brows: "stern", mouth: "frown", tilt: -5 },
  grim: { brows: "stern", mouth: "thin", tilt: 2 },
  kind: { brows: "calm", mouth: "smile", tilt: -5 },
  merry: { brows: "calm", mouth: "laugh", tilt: 4 },
  sly: { brows: "cunning", mouth: "smirk", tilt: 3 },
  stern: { brows: "stern", mouth: "firm", tilt: -1 },
  timid: { brows: "worried", mouth: "worried", tilt: 6 },
  tired: { brows: "worried", mouth: "thin", tilt: -3 },
};

/**
 * "long" is reached for women only, because `hairOf` returns "wavy" for others before the lookup.
 */
const HAIR: Readonly<Record<string, HairStyleName>> = {
  short: "combed",
  cropped: "cropped",
  bob: "bob",
  long: "long",
  ponytail: "ponytail",
  braid: "braid",
  topknot: "topknot",
  curls: "curls",
  mohawk: "mohawk",
  balding: "balding",
};

/**
 * The seeded choice picks by position, so adding, removing or reordering shapes can change the
 * faces of existing characters. "average" must remain, since unknown bodies use it.
 */
const HEADS: Readonly<Record<string, readonly HeadShapeName[]>> = {
  slim: ["long", "heart", "oval", "gaunt"],
  average: ["oval", "square", "heart", "long"],
  broad: ["square", "round", "heavy"],
};
const WOMENS_HEADS: Readonly<Record<string, readonly HeadShapeName[]>> = {
  slim: ["heart", "oval", "long"],
  average: ["oval", "heart", "round"],
  broad: ["round", "oval"],
};

const NOSES: Readonly<Record<Age, readonly NoseName[]>> = {
  young: ["small", "upturned", "straight"],
  grown: ["straight", "broad", "upturned", "long"],
  aged: ["broad", "hooked", "straight", "long"],
  old: ["long", "hooked", "bulbous"],
};

/**
 * Replaces the choice by age for all women who aren't old.
 */
const WOMENS_NOSES: readonly NoseName[] = ["small", "upturned", "straight"];

const NECKS: Readonly<Record<string, number>> = { slim: 8.4, average: 10, broad: 13 };
/**
 * Other faces have no beard; "scar" and "stubble" become marks instead.
 */
const BEARDS: Readonly<Record<string, BeardName>> = { beard: "full", moustache: "moustache" };
/** Headgear that covers everything above the temples. */
const HATS = ["hat", "cap"];

const YEARS: Readonly<Record<Age, readonly MarkName[]>> = {
  young: ["blush"],
  grown: [],
  aged: ["folds"],
  old: ["folds", "wrinkles", "sagging"],
};

/**
 * The first match wins, so the order sets the priority: a merry temper beats the design, and weary
 * eyes beat old age.
 */
function eyesOf(shape: string, { temper, age, isWoman }: Role): EyeShapeName {
  if (temper === "merry" || (temper === "cheerful" && age !== "young")) return "merry";
  if (shape === "weary") return "weary";
  if (age === "old") return "deep";
  if (shape === "wide" && age === "aged" && !isWoman) return "neutral";
  // Old people and aged men have already returned, so "wide" is left for grown men.
  if (shape === "wide") return age === "young" ? "bright" : isWoman ? "gentle" : "wide";
  if (shape === "narrow") return isWoman || age === "young" ? "sharp" : "narrow";
  return age === "young" ? "bright" : "neutral";
}

/** Makes random choices seeded with a name, so that they are always the same for a character. */
function seededChoice(name: string): <Choice>(choices: readonly Choice[]) => Choice {
  // Multiplies by 31 and adds the character code for each letter, wrapped to 32 bits. "ab" gives 7
  // * 31 + 97 = 314, then 314 * 31 + 98 = 9832.
  const seed = [...name].reduce((sum, letter) => (Math.imul(sum, 31) + letter.charCodeAt(0)) | 0, 7);
  // The returned function keeps using this one generator, so each result depends on how many
  // choices came before it.
  const random = createRandom(seed);
  // The list must not be empty, because the assertion would hide an undefined result.
  return (choices) => choices[Math.floor(random() * choices.length)]!;
}

type Choose = ReturnType<typeof seededChoice>;

function hairOf({ hair, accessory }: CharacterDesign["parts"], isWoman: boolean): HairStyleName {
  if (hair === "") return "none";
  // Headgear takes precedence over the hairstyle: a mohawk under a cap becomes "covered".
  if (accessory === "hood") return "hooded";
  if (HATS.includes(accessory)) return "covered";
  // Only women get the hairstyle with a fringe and long, smooth hair.
  return hair === "long" && !isWoman ? "wavy" : (HAIR[hair] ?? "none");
}

/** Women have thin brows unless their expression needs another shape. */
function browsOf({ temper, isWoman }: Role): BrowShapeName {
  // For a woman, "stern" softens to "calm", and "bold" and "calm" become "fine".
  const { brows } = EXPRESSIONS[temper];
  if (!isWoman || brows === "worried" || brows === "cunning") return brows;
  return brows === "stern" ? "calm" : "fine";
}

function marksOf(face: string, age: Age, choose: Choose): readonly MarkName[] {
  // Draws a random number for the young only. As this is the last choice, it doesn't affect head
  // or nose.
  const isFreckled = age === "young" && choose([true, false]);
  return [
    ...YEARS[age],
    ...(face === "scar" || face === "stubble" ? ([face] as const) : []),
    ...(isFreckled ? (["freckles"] as const) : []),
  ];
}

/**
 * Created once and shared by all portraits with that mask.
 */
const MASKS = {
  skeleton: skullFace("own-body", "own-eyes"),
  machine: machineFace("own-body", "own-accessory"),
};

/**
 * Creates the portrait of a designed person. The design determines hair, beard, skin, clothes and headgear; the role
 * determines expression and age; the name determines the shapes of head and nose.
 */
export function sitterOf({ parts }: CharacterDesign, role: Role, name: string): Sitter {
  const { temper, age, isWoman = false, kind } = role;
  const choose = seededChoice(name);
  const { mouth, tilt } = EXPRESSIONS[temper];
  const { collar = [], headwear = [], behind } = SITTERS_ACCESSORIES[parts.accessory] ?? {};
  // The vest replaces the top of the design, but the width of the shoulders still follows the
  // body.
  const dress = dressSitter(role.wearsVest ? "safety-vest" : parts.top, parts.body);
  const heads = isWoman ? WOMENS_HEADS : HEADS;
  const noses = isWoman && age !== "old" ? WOMENS_NOSES : NOSES[age];
  // The properties are evaluated from top to bottom, which fixes the order of the random choices.
  // The spreads at the end must stay there to overwrite earlier values: the fantasy skeleton,
  // which is old, loses its marks and gets a neck of 5, but keeps the lowered posture of its age.
  return {
    skin: "own-body",
    head: choose(heads[parts.body] ?? heads.average!),
    hair: hairOf(parts, isWoman),
    hairColor: "own-hair",
    eyes: eyesOf(parts.eyes, role),
    eyeColor: "own-eyes",
    brows: browsOf(role),
    nose: choose(noses),
    mouth,
    hasLashes: isWoman,
    beard: BEARDS[parts.face],
    beardColor: "own-face",
    marks: marksOf(parts.face, age, choose),
    isOld: age === "old",
    neck: NECKS[parts.body],
    posture: { tilt, x: Math.sign(tilt), y: age === "old" ? 4 : parts.body === "broad" ? -1 : 1 },
    wearsHat: HATS.includes(parts.accessory),
    clothes: dress.clothes,
    collar: [...dress.collar, ...(role.kit ? KITS[role.kit].portrait : []), ...collar],
    headwear: [...headwear, ...(role.wearsCrown ? [crown("gold", "scarlet")] : [])],
    behind,
    ...(kind && { mask: MASKS[kind], marks: [], isOld: false }),
    ...(kind === "skeleton" && { head: "gaunt", hair: "none", neck: 5 }),
  };
}
