/*
 * Translates the names of tops and accessories into layers for portraits. `dressSitter` combines
 * the shoulders, which depend on the body, with the pieces of the top and returns clothes and
 * collar separately. `sitterOf` needs them apart because it appends the pieces of the kit and then
 * those of the accessory to the collar. Unknown tops fall back to the shirt.
 */
import type { RampName } from "../../drawing/palette";
import {
  apron,
  cape,
  neckline,
  openCollar,
  plates,
  scarf,
  shoulders,
  stole,
  strip,
} from "../../figures/portraits/clothes";
import * as gear from "../../figures/portraits/gear";
import { hat, spectacles } from "../../figures/portraits/headwear";
import type { Worn } from "../../figures/portraits/portrait";
import * as uniforms from "../../figures/portraits/uniforms";

/**
 * The same ramp as in the figure's tops, so that portrait and figure match.
 */
const TOP = "own-top";
/**
 * `sitterOf` uses this ramp for the skin, so a neckline in it looks like a bare neck.
 */
const SKIN = "own-body";
const EXTRA = "own-accessory";

/** A top as drawn in portraits: sleeves, chest and collar. */
interface Clothing {
  /**
   * Sleeve and chest are both `TOP` unless given.
   */
  readonly sleeve?: RampName;
  readonly chest?: RampName;
  /**
   * Pieces that follow the shoulders in the list of clothes.
   */
  readonly over?: readonly Worn[];
  readonly collar?: readonly Worn[];
}

/**
 * The keys match the figure's tops, except for "safety-vest", which `sitterOf` selects when the
 * role wears a vest.
 */
const TOPS: Readonly<Record<string, Clothing>> = {
  shirt: { collar: [neckline(SKIN, TOP, 10), openCollar(TOP)] },
  tunic: { sleeve: "cream", collar: [neckline(SKIN, "gold")] },
  vest: { sleeve: "cream", over: [strip("cream", -9, 9)], collar: [openCollar("cream")] },
  coat: { over: [uniforms.shirtFront("cream")], collar: [uniforms.lapels(TOP)] },
  robe: { collar: [neckline(SKIN, "gold", 9), stole(TOP, "gold")] },
  apron: { sleeve: "cream", chest: "cream", over: [apron(TOP)], collar: [openCollar("cream")] },
  jacket: { over: [uniforms.zip("steel")], collar: [uniforms.standCollar("leather")] },
  armor: { sleeve: "navy", chest: TOP, collar: [plates(TOP, "gold"), strip("gold", -1, 1)] },
  "safety-vest": {
    sleeve: "navy",
    over: [uniforms.straps("cream"), uniforms.zip("steel")],
    collar: [uniforms.standCollar("navy")],
  },
  jumpsuit: {
    over: [uniforms.zip("steel"), uniforms.badge("cream", EXTRA)],
    collar: [uniforms.standCollar(TOP)],
  },
  hardsuit: { collar: [plates(TOP, "iron"), uniforms.suitRing("iron", "cyan")] },
  labcoat: { over: [uniforms.shirtFront("teal")], collar: [uniforms.lapels(TOP)] },
  hoodie: { collar: [uniforms.restingHood(TOP, "cream")] },
  tee: { sleeve: TOP, collar: [neckline(SKIN, TOP, 8)] },
  blazer: { over: [uniforms.shirtFront("cream", "scarlet")], collar: [uniforms.lapels(TOP, 130)] },
  wraps: { sleeve: SKIN, over: [uniforms.bands("bark")], collar: [scarf(TOP)] },
  plating: {
    sleeve: "bark",
    over: [strip("rust", 8, 26)],
    collar: [uniforms.scrapPlate("rust"), uniforms.standCollar("bark")],
  },
};

/**
 * The number is larger for narrower bodies and negative for broad ones.
 */
const SLIM: Readonly<Record<string, number>> = { slim: 5, average: 1, broad: -5 };

export function dressSitter(
  top: string,
  body: string,
): { readonly clothes: readonly Worn[]; readonly collar: readonly Worn[] } {
  // A hoodie, for example, has only a collar, so sleeves and chest become own-top and `over` is
  // empty.
  const { sleeve = TOP, chest = TOP, over = [], collar = [] } = TOPS[top] ?? TOPS.shirt!;
  return { clothes: [shoulders({ sleeve, top: chest, slim: SLIM[body] }), ...over], collar };
}

/**
 * An accessory can fill several places at once: the hood has one piece behind the sitter and one
 * as headwear.
 */
interface Accessory {
  readonly collar?: readonly Worn[];
  readonly headwear?: readonly Worn[];
  readonly behind?: readonly Worn[];
}

export const SITTERS_ACCESSORIES: Readonly<Record<string, Accessory>> = {
  satchel: { collar: [uniforms.crossStrap(EXTRA)] },
  cloak: { collar: [cape(EXTRA, "gold")] },
  scarf: { collar: [scarf(EXTRA)] },
  hat: { headwear: [hat(EXTRA, "leather", "round")] },
  hood: { behind: [gear.hoodBack(EXTRA)], headwear: [gear.hoodFront(EXTRA)] },
  glasses: { headwear: [spectacles(EXTRA)] },
  visor: { headwear: [gear.visor(EXTRA)] },
  respirator: { headwear: [gear.respirator(EXTRA)] },
  backpack: { collar: [uniforms.straps(EXTRA)] },
  cap: { headwear: [gear.peakedCap(EXTRA)] },
  headphones: { headwear: [gear.headphones(EXTRA)] },
};
