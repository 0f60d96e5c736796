import type { CharacterDesign } from "@halvane/shared/content/designs/people/character-design";
import { createRandom } from "../../drawing/random";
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
import type { Age, Role, Temper } from "./roles";
import { dressSitter, SITTERS_ACCESSORIES } from "./sitter-wardrobe";

interface Expression {
  readonly brows: BrowShapeName;
  readonly mouth: MouthName;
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

const YEARS: Readonly<Record<Age, readonly MarkName[]>> = {
  young: ["blush"],
  grown: [],
  aged: ["folds"],
  old: ["folds", "wrinkles", "sagging"],
};

function eyesOf(shape: string, { temper, age, isWoman }: Role): EyeShapeName {
  if (temper === "merry" || (temper === "cheerful" && age !== "young")) return "merry";
  if (shape === "weary") return "weary";
  if (age === "old") return "deep";
  if (shape === "wide") return age === "young" ? "bright" : isWoman ? "gentle" : "wide";
  if (shape === "narrow") return isWoman || age === "young" ? "sharp" : "narrow";
  return age === "young" ? "bright" : "neutral";
}

/** Somebody's own choices, the same each time. */
function tasteOf(name: string): <Choice>(choices: readonly Choice[]) => Choice {
  const seed = [...name].reduce((sum, letter) => (Math.imul(sum, 31) + letter.charCodeAt(0)) | 0, 7);
  const random = createRandom(seed);
  return (choices) => choices[Math.floor(random() * choices.length)]!;
}

/**
 * Who sits for the portrait of a designed person: the hair, beard, skin, clothes and headgear of the design, the temper
 * and age of the role, and a head and nose that follow from the name.
 */
export function sitterOf(design: CharacterDesign, role: Role, name: string): Sitter {
  const { parts } = design;
  const { temper, age, isWoman = false, kind } = role;
  const choose = tasteOf(name);
  const { brows, mouth, tilt } = EXPRESSIONS[temper];
  const { collar = [], headwear = [], behind } = SITTERS_ACCESSORIES[parts.accessory] ?? {};
  const dress = dressSitter(parts.top, parts.body);
  const wearsHat = parts.accessory === "hat" || parts.accessory === "cap";
  const hair = wearsHat ? "covered" : parts.accessory === "hood" ? "hooded" : (HAIR[parts.hair] ?? "none");
  const marks: MarkName[] = [...YEARS[age]];
  if (parts.face === "scar") marks.push("scar");
  if (parts.face === "stubble") marks.push("stubble");
  if (age === "young" && choose([true, false])) marks.push("freckles");
  return {
    skin: "own-body",
    head:
      kind === "skeleton" ? "gaunt" : choose((isWoman ? WOMENS_HEADS : HEADS)[parts.body] ?? HEADS.average!),
    hair: parts.hair === "" || kind === "skeleton" ? "none" : hair,
    hairColor: "own-hair",
    eyes: eyesOf(parts.eyes, role),
    eyeColor: "own-eyes",
    brows:
      isWoman && brows !== "worried" && brows !== "cunning" ? (brows === "stern" ? "calm" : "fine") : brows,
    nose: choose(isWoman && age !== "old" ? (["small", "upturned", "straight"] as const) : NOSES[age]),
    mouth,
    hasLashes: isWoman,
    beard: parts.face === "beard" ? "full" : parts.face === "moustache" ? "moustache" : undefined,
    beardColor: "own-face",
    marks: kind ? [] : marks,
    isOld: age === "old",
    mask:
      kind === "skeleton"
        ? skullFace("own-body", "own-eyes")
        : kind === "machine"
          ? machineFace("own-body", "own-accessory")
          : undefined,
    neck: kind === "skeleton" ? 5 : ({ slim: 8.4, broad: 13 }[parts.body] ?? 10),
    posture: { tilt, x: Math.sign(tilt), y: age === "old" ? 4 : parts.body === "broad" ? -1 : 1 },
    wearsHat,
    clothes: dress.clothes,
    collar: [...dress.collar, ...collar],
    headwear: [...headwear, ...(role.wearsCrown ? [crown("gold", "scarlet")] : [])],
    behind,
  };
}
