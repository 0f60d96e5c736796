import { metricsFor } from "@halvane/shared/content/designs/people/character-anchors";
import type { CharacterDesign } from "@halvane/shared/content/designs/people/character-design";
import { PART_VARIANTS } from "@halvane/shared/content/designs/people/part-variants";
import { PERSON, ROBED } from "../../figures/cast";
import { facesOf } from "../../figures/face-features";
import type { Look } from "../../figures/figure";
import type { HairStyle } from "../../figures/wardrobe/hair";
import { ACCESSORIES } from "./accessories";
import { BEARDS } from "./beards";
import { dressLeg, SKIRTS } from "./legs";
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

/** How the art workshop draws the person that a design describes. Ids that it doesn't know leave a slot empty. */
export function lookOf({ parts }: CharacterDesign): Look {
  const top = TOPS[parts.top];
  const skirt = SKIRTS[parts.bottom];
  const accessory = ACCESSORIES[parts.accessory];
  const beard = BEARDS[parts.face];
  const worn = PART_VARIANTS.find(({ slot, id }) => slot === "accessory" && id === parts.accessory);
  const hidesHair = worn?.hides?.includes("hair");
  const isLong = top?.isLong || parts.bottom === "longskirt";
  return {
    ...(isLong ? ROBED : PERSON),
    skin: "own-body",
    hair: "own-hair",
    hairStyle: hidesHair ? "underHat" : (HAIR[parts.hair] ?? "none"),
    wearsCap: parts.accessory === "cap",
    eyes: "own-eyes",
    faces: facesOf(parts.eyes, parts.face, parts.accessory === "glasses"),
    neck: top?.neck,
    top: "own-top",
    wide: metricsFor(parts.body).shoulderHalf / metricsFor("average").shoulderHalf,
    tall: -3,
    zoom: 0.96,
    dressArm: top?.arm,
    dressLeg: dressLeg(parts.bottom, parts.shoes),
    clothes: [
      ...(skirt && !top?.isLong ? [skirt] : []),
      ...(top?.clothes ?? []),
      ...(accessory?.clothes ?? []),
    ],
    headwear: [...(beard ? [beard] : []), ...(accessory?.headwear ?? [])],
  };
}
