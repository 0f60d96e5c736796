/*
 * Turns a character design and a role into the look from which a figure is drawn. The design's
 * part ids are looked up in tables of garments, while the role adds its arms, kit, crown and kind.
 * Colors stay names of ramps such as "own-top", which `characterColors` pairs with real colors.
 * The weapon is a function, because whether it is visible depends on the action.
 */
import { metricsFor } from "@halvane/shared/content/designs/people/character-anchors";
import type { CharacterDesign } from "@halvane/shared/content/designs/people/character-design";
import { PART_VARIANTS } from "@halvane/shared/content/designs/people/part-variants";
import { PERSON, ROBED } from "../../figures/cast";
import { facesOf, SKULL_FACES } from "../../figures/face-features";
import type { Look } from "../../figures/figure";
import type { HairStyle } from "../../figures/wardrobe/hair";
import { crown } from "../../figures/wardrobe/headwear";
import { traces } from "../../figures/wardrobe/traces";
import { ACCESSORIES } from "./accessories";
import { ARMS, type Arms } from "./arms";
import { BEARDS } from "./beards";
import { KITS } from "./kits";
import { dressLeg, SKIRTS } from "./legs";
import type { Role } from "./roles";
import { TOPS } from "./tops";

const HAIR: Readonly<Record<string, HairStyle>> = {
  short: "short",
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
 * Hair hidden by an accessory isn't dropped: `lookOf` then uses the "underHat" style, unless the
 * figure is a skeleton.
 */
const hidesHair = ({ parts }: CharacterDesign): boolean =>
  PART_VARIANTS.some(
    ({ slot, id, hides }) => slot === "accessory" && id === parts.accessory && hides?.includes("hair"),
  );

/** The weapon is held close to the body, because the frames of designed people are small. */
const READY = { rightHand: [-8, 3.6, 6], blade: [-0.3, 0.92, 0.24] } as const;

/**
 * In these actions the weapon appears even if the role isn't armed, and even if it is a bow.
 */
const FIGHTING = /^(attack|guard|hurt|whirlwind)$/;
const EMPTY_HANDED = /^(cast|defeat|interact|dodge)$/;

/** Converts a design to a look that can be drawn. Unknown ids leave a slot empty. */
export function lookOf(design: CharacterDesign, role: Role): Look {
  const { parts } = design;
  const top = TOPS[parts.top];
  const skirt = SKIRTS[parts.bottom];
  const accessory = ACCESSORIES[parts.accessory];
  const beard = BEARDS[parts.face];
  // A long top or skirt switches the base look and also shortens the stride.
  const isLong = top?.isLong || parts.bottom === "longskirt";
  // The `Arms` annotation is needed because `ARMS` keeps the exact type of its entries, and some
  // lack these optional fields.
  const { weapon, gear = [], isPole, isFocus, isBow }: Arms = ARMS[role.arms];
  const isSkeleton = role.kind === "skeleton";
  // The base look comes first, so that the fields below override it. `wide` is relative to the
  // average body, which gets 1.
  return {
    ...(isLong ? ROBED : PERSON),
    skin: "own-body",
    hair: "own-hair",
    hairStyle: isSkeleton ? "none" : hidesHair(design) ? "underHat" : (HAIR[parts.hair] ?? "none"),
    wearsCap: parts.accessory === "cap",
    eyes: "own-eyes",
    hasLashes: role.isWoman ?? false,
    hasEars: role.kind === undefined,
    faces: isSkeleton ? SKULL_FACES : facesOf(parts.eyes, parts.face, parts.accessory === "glasses"),
    neck: top?.neck,
    top: "own-top",
    wide: metricsFor(parts.body).shoulderHalf / metricsFor("average").shoulderHalf,
    tall: isLong ? -5.4 : -4,
    zoom: 0.94,
    reach: 12.5,
    stride: isLong ? 0.4 : 0.52,
    setBack: isLong ? 6.4 : 3.8,
    ready: READY,
    holdsPole: isPole && role.isArmed,
    dressArm: top?.arm,
    dressLeg: dressLeg(parts.bottom, parts.shoes, top?.isSuit),
    clothes: [
      ...(skirt && !top?.isLong ? [skirt] : []),
      ...(top?.clothes ?? []),
      ...(accessory?.clothes ?? []),
      ...(role.isArmed ? gear : []),
      ...(role.kit ? [KITS[role.kit].figure] : []),
      traces,
    ],
    headwear: [
      ...(beard ? [beard] : []),
      ...(accessory?.headwear ?? []),
      ...(role.wearsCrown ? [crown("gold")] : []),
    ],
    // An armed archer has empty hands when idle but holds the bow in an attack. A staff stays
    // visible during a cast, whereas a sword disappears.
    weapon: (action) =>
      FIGHTING.test(action) ||
      (isFocus && action === "cast") ||
      (role.isArmed && !isBow && !EMPTY_HANDED.test(action))
        ? weapon
        : undefined,
  };
}
