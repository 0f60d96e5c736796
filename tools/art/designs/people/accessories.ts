/*
 * Maps the ids of accessories to garments, which are functions that put solids on the head or
 * torso of a figure. The list an entry uses, clothes or headwear, decides where `lookOf` adds its
 * garments. Main surfaces use the accessory's own ramp and so follow the design's color, while
 * details such as straps have fixed ramps.
 */
import type { Garment } from "../../figures/figure";
import { ball, box, rod, tube } from "../../figures/solid/solids";
import { childFrame } from "../../figures/solid/vectors";
import { cloak, satchel, scarf } from "../../figures/wardrobe/clothes";
import { broadHat, hood } from "../../figures/wardrobe/headwear";

const OWN = "own-accessory";

const visor: Garment = ({ put, head }) => {
  put("lens", head, OWN, [ball(0, 0.2, 2.6, 9.5, 2.9, 7.6)], { group: "lens", isCalm: true });
  put("frame", head, "iron", [ball(0, 0.4, -0.8, 9.9, 1.6, 8.6)], { group: "head" });
};

const respirator: Garment = ({ put, head }) => {
  put("mask", head, OWN, [ball(0, -5.4, 6.4, 4.2, 3, 4)], { group: "mask", isCalm: true });
  // The factors 1 and -1 mirror the shape, here to x = 5.2 and x = -5.2.
  const filters = [1, -1].map((side) => ball(side * 5.2, -6.4, 7, 2.5, 2.5, 2));
  put("filters", head, "night", filters, { group: "filters", light: 0.2 });
  put("straps", head, "ink", [ball(0, -3.6, -0.6, 9.5, 0.9, 8.8)], { group: "head" });
};

const backpack: Garment = ({ put, torso, look }) => {
  put("pack", torso, OWN, [box([0, 6.4, -6.6], [4.2, 5, 2], 1)], {
    group: "pack",
    paint: (x, y) => (Math.abs(x) < 1.4 && y > 7 ? "cyan" : Math.abs(y - 4) < 0.6 ? "ink" : undefined),
  });
  // Only the upper ends follow the shoulder width: at `look.wide` 1.25 they are at x = 5 and -5,
  // while the lower ends stay at 3.6 and -3.6.
  const straps = [1, -1].map((side) => rod([side * 3.6, 2, 4.6], [side * 4 * look.wide, 11.8, 2.6], 0.9));
  put("straps", torso, "iron", straps, { group: "torso", weight: 1.2 });
};

const cap: Garment = ({ put, head }) => {
  // Peak and cap share this tilted frame, so changing its offset or angle moves both together.
  const frame = childFrame(head, [0, 3, -0.4], { x: -6 });
  put("peak", frame, OWN, [ball(0, -0.4, 8.6, 6.6, 1.1, 5)], { group: "peak", light: -0.2 });
  put("cap", frame, OWN, [tube([-0.4, 7.2], [10.2, 10], [7.8, 7.6], { rounding: 3.4 })], {
    group: "cap",
    isCalm: true,
  });
};

const headphones: Garment = ({ put, head }) => {
  put("band", head, OWN, [ball(0, 1.4, -0.4, 10.4, 10.2, 1.5)], { group: "band" });
  const cups = [1, -1].map((side) => ball(side * 9.6, -1.4, -0.4, 2, 3.2, 3));
  put("cups", head, OWN, cups, {
    group: "cups",
    light: 0.2,
    // The cups are centered 9.6 from the middle, so this limit colors only their outer part, and
    // `Math.abs` covers both sides.
    paint: (x) => (Math.abs(x) > 10.8 ? "cyan" : undefined),
  });
};

export interface Accessory {
  readonly clothes?: readonly Garment[];
  readonly headwear?: readonly Garment[];
}

export const ACCESSORIES: Readonly<Record<string, Accessory>> = {
  satchel: { clothes: [satchel(OWN)] },
  cloak: { clothes: [cloak({ ramp: OWN, length: 13, clasp: "gold" })] },
  scarf: { clothes: [scarf(OWN)] },
  hat: { headwear: [broadHat({ ramp: OWN, band: "leather" })] },
  hood: { headwear: [hood({ ramp: OWN })] },
  visor: { headwear: [visor] },
  respirator: { headwear: [respirator] },
  backpack: { clothes: [backpack] },
  cap: { headwear: [cap] },
  headphones: { headwear: [headphones] },
};
