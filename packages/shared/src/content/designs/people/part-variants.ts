/*
 * Lists the parts that fill the slots of a character design, each with a color to fall back on. A
 * design stores only a part's id under its slot, so slot and id together find the entry here. The
 * ids in the default design must exist in this list, and the tests check that. Related parts share
 * a color constant, while parts of a distinct material carry their own.
 */
import type { PartSlot } from "./character-design";

export interface PartVariant {
  readonly slot: PartSlot;
  /**
   * Must be unique within its slot. The design schema accepts any string here, so renaming an id
   * does not make stored designs fail validation; they would simply name a part that is not in the
   * list.
   */
  readonly id: string;
  readonly name: string;
  /** The part's color when a design sets none for the slot. */
  readonly defaultColor: string;
  /**
   * Slots that this part covers. The hat and the hood hide the hair, while the cap and the
   * headphones leave it visible.
   */
  readonly hides?: readonly PartSlot[];
}

/**
 * Spreading an undefined `hides` adds nothing, so parts that cover no slot lack the key instead of
 * holding undefined.
 */
const variant = (
  slot: PartSlot,
  id: string,
  name: string,
  defaultColor: string,
  hides?: readonly PartSlot[],
): PartVariant => ({ slot, id, name, defaultColor, ...(hides && { hides }) });

const SKIN = "#d89b73";
/**
 * Also colors the clean, stubble, moustache and beard faces, so changing it keeps facial hair
 * matched to the head. The scar has its own color.
 */
const HAIR = "#4b332b";
const IRIS = "#3a5a7a";
/**
 * Shared by the first seven tops, from the shirt to the work jacket.
 */
const CLOTH = "#6f7f9a";
/**
 * Shared by six of the nine bottoms; greaves, jeans and leg wraps set their own.
 */
const DENIM = "#3f4657";
const LEATHER = "#4a332a";

/** Every part that a character design can use. */
export const PART_VARIANTS: readonly PartVariant[] = [
  variant("body", "slim", "Slim", SKIN),
  variant("body", "average", "Average", SKIN),
  variant("body", "broad", "Broad", SKIN),

  variant("hair", "short", "Short", HAIR),
  variant("hair", "cropped", "Cropped", HAIR),
  variant("hair", "bob", "Bob", HAIR),
  variant("hair", "long", "Long", HAIR),
  variant("hair", "ponytail", "Ponytail", HAIR),
  variant("hair", "braid", "Braid", HAIR),
  variant("hair", "topknot", "Topknot", HAIR),
  variant("hair", "curls", "Curls", HAIR),
  variant("hair", "mohawk", "Mohawk", HAIR),
  variant("hair", "balding", "Receding", HAIR),

  variant("eyes", "neutral", "Neutral", IRIS),
  variant("eyes", "wide", "Wide", IRIS),
  variant("eyes", "narrow", "Narrow", IRIS),
  variant("eyes", "weary", "Weary", IRIS),

  variant("face", "clean", "Clean shaven", HAIR),
  variant("face", "stubble", "Stubble", HAIR),
  variant("face", "moustache", "Moustache", HAIR),
  variant("face", "beard", "Beard", HAIR),
  variant("face", "scar", "Scar", "#a06a58"),

  variant("top", "shirt", "Shirt", CLOTH),
  variant("top", "tunic", "Tunic", CLOTH),
  variant("top", "vest", "Vest", CLOTH),
  variant("top", "coat", "Long coat", CLOTH),
  variant("top", "robe", "Robe", CLOTH),
  variant("top", "apron", "Apron", CLOTH),
  variant("top", "jacket", "Work jacket", CLOTH),
  variant("top", "armor", "Cuirass", "#8d97a6"),
  variant("top", "jumpsuit", "Jumpsuit", "#4a6274"),
  variant("top", "hardsuit", "Hardsuit", "#8a929c"),
  variant("top", "labcoat", "Lab coat", "#d8dee4"),
  variant("top", "hoodie", "Hoodie", "#5a6472"),
  variant("top", "tee", "T-shirt", "#c8cdd4"),
  variant("top", "blazer", "Blazer", "#39415a"),
  variant("top", "wraps", "Rag wraps", "#8a7f6a"),
  variant("top", "plating", "Scrap plate", "#7a736a"),

  variant("bottom", "trousers", "Trousers", DENIM),
  variant("bottom", "breeches", "Breeches", DENIM),
  variant("bottom", "skirt", "Skirt", DENIM),
  variant("bottom", "longskirt", "Long skirt", DENIM),
  variant("bottom", "shorts", "Shorts", DENIM),
  variant("bottom", "greaves", "Greaves", "#8d97a6"),
  variant("bottom", "utility", "Utility trousers", DENIM),
  variant("bottom", "jeans", "Jeans", "#3f5a7a"),
  variant("bottom", "legwraps", "Leg wraps", "#7a6f5a"),

  variant("shoes", "boots", "Boots", LEATHER),
  variant("shoes", "shoes", "Shoes", LEATHER),
  variant("shoes", "sandals", "Sandals", "#8a6a44"),
  variant("shoes", "tallboots", "Tall boots", LEATHER),
  variant("shoes", "magboots", "Mag boots", "#5a6068"),
  variant("shoes", "sneakers", "Trainers", "#d8dce2"),

  variant("accessory", "none", "None", "#c9a227"),
  variant("accessory", "satchel", "Satchel", "#7a5230"),
  variant("accessory", "cloak", "Cloak", "#7b3b3b"),
  variant("accessory", "scarf", "Scarf", "#a23b3b"),
  variant("accessory", "hat", "Wide hat", "#5c4a32", ["hair"]),
  variant("accessory", "hood", "Hood", "#4a4a55", ["hair"]),
  variant("accessory", "glasses", "Glasses", "#d7e2e0"),
  variant("accessory", "visor", "Visor", "#4fd6e8"),
  variant("accessory", "respirator", "Respirator", "#9aa4ae"),
  variant("accessory", "backpack", "Life support", "#6b7480"),
  variant("accessory", "cap", "Cap", "#3a4a6a"),
  variant("accessory", "headphones", "Headphones", "#2f333a"),
];
