/*
 * Describes the looks of the modern pack's people as plain data. Each call to character gives an
 * id, a name, tags and the parts to wear, where most parts pair a style with a color. Shared
 * palettes come first, then three groups, which are joined into the one exported list. The ids
 * matter beyond this list: sheet asset ids are derived from them, and the pack's enemies name the
 * people they look like by the same ids.
 */
import type { GenrePackCharacter } from "../pack-record";
import { character } from "../writing/figures";

/**
 * Used by all three groups, so a changed tone recolors several people at once: pale, for example,
 * is worn by the paramedic, the caretaker and the hooligan. The stalker and the foreman have body
 * colors of their own instead.
 */
const SKIN = { pale: "#e8c0a0", warm: "#d49a74", tan: "#b57a52", deep: "#875438", dark: "#5c3a2a" };
const HAIR = { black: "#23212a", brown: "#5a3b2a", grey: "#a8a6a2", dyed: "#3f8f8a" };
/** Beards and mustaches turn gray later than hair. */
const GREYING = "#6d6a68";
/**
 * Cloth colors that recur across outfits. Navy, for example, is the courier's satchel, the
 * mechanic's trousers, and both the trousers and the cap of the police officer.
 */
const WORK = { denim: "#45628c", hiVis: "#d9d23c", navy: "#2c3850" };
/**
 * Brown also colors the caretaker's satchel, so it changes along with the boots.
 */
const SHOES = { black: "#26262c", brown: "#54392a", white: "#dcdad2" };

/**
 * Each has the tag "hero" and one more for the part they play. Parts that a person lacks are
 * simply left out, as with the paramedic, who has neither a face entry nor an accessory. If one of
 * the pack's actors wears a sheet, withFoesToWatch makes no foe clips for that sheet, even if an
 * enemy wears it too.
 */
const HEROES = [
  character("courier", "Courier", ["hero", "local"], {
    body: ["average", SKIN.tan],
    bottom: ["jeans", WORK.denim],
    shoes: ["sneakers", SHOES.white],
    top: ["hoodie", "#dd7a35"],
    eyes: "narrow",
    hair: ["ponytail", HAIR.black],
    accessory: ["satchel", WORK.navy],
  }),
  character("mechanic", "Mechanic", ["hero", "local"], {
    body: ["broad", SKIN.deep],
    bottom: ["utility", WORK.navy],
    shoes: ["boots", SHOES.brown],
    top: ["jacket", "#4f7396"],
    face: ["stubble", HAIR.black],
    hair: ["cropped", HAIR.black],
    accessory: ["cap", "#b0483f"],
  }),
  character("paramedic", "Paramedic", ["hero", "support"], {
    body: ["slim", SKIN.pale],
    bottom: ["trousers", "#2f5a45"],
    shoes: ["boots", SHOES.black],
    top: ["blazer", "#3f8460"],
    eyes: "wide",
    hair: ["bob", "#97502f"],
  }),
  character("doorman", "Doorman", ["hero", "melee"], {
    body: ["broad", SKIN.dark],
    bottom: ["trousers", "#33343c"],
    shoes: ["shoes", SHOES.black],
    top: ["coat", "#474b5a"],
    face: ["beard", HAIR.black],
    eyes: "narrow",
    hair: ["balding", HAIR.black],
  }),
  character("student", "Student", ["hero", "support"], {
    body: ["slim", SKIN.warm],
    bottom: ["jeans", WORK.denim],
    shoes: ["sneakers", "#b0483f"],
    top: ["tee", "#e2b84a"],
    eyes: "weary",
    hair: ["curls", HAIR.dyed],
    accessory: ["headphones", "#e6e4de"],
  }),
];

/**
 * All share the tags "npc" and "town", and the shopkeeper adds "shop". Gray hair goes with the
 * darker GREYING on the face, as for the shopkeeper and the caretaker.
 */
const TOWNSPEOPLE = [
  character("shopkeeper", "Shopkeeper", ["npc", "town", "shop"], {
    body: ["average", SKIN.tan],
    bottom: ["trousers", "#5a4f48"],
    shoes: ["shoes", SHOES.brown],
    top: ["apron", "#4a8a54"],
    face: ["moustache", GREYING],
    hair: ["short", HAIR.grey],
  }),
  character("office-worker", "Office Worker", ["npc", "town"], {
    body: ["average", SKIN.deep],
    bottom: ["trousers", "#4a4456"],
    shoes: ["shoes", SHOES.black],
    top: ["blazer", "#7a5a86"],
    eyes: "weary",
    hair: ["topknot", HAIR.black],
    accessory: ["glasses", "#dbe6ea"],
  }),
  character("police", "Police Officer", ["npc", "town"], {
    body: ["broad", SKIN.warm],
    bottom: ["trousers", WORK.navy],
    shoes: ["boots", SHOES.black],
    top: ["armor", WORK.hiVis],
    eyes: "narrow",
    hair: ["cropped", HAIR.brown],
    accessory: ["cap", WORK.navy],
  }),
  character("barista", "Barista", ["npc", "town"], {
    body: ["slim", SKIN.dark],
    bottom: ["jeans", WORK.denim],
    shoes: ["sneakers", SHOES.white],
    top: ["apron", "#8a5a3c"],
    eyes: "wide",
    hair: ["braid", HAIR.black],
  }),
  character("caretaker", "Caretaker", ["npc", "town"], {
    body: ["average", SKIN.pale],
    bottom: ["utility", "#6a6a66"],
    shoes: ["boots", SHOES.brown],
    top: ["jacket", "#9a8458"],
    face: ["stubble", GREYING],
    hair: ["balding", HAIR.grey],
    accessory: ["satchel", SHOES.brown],
  }),
];

/**
 * The enemy records refer to these five ids in their character field, so an id has to be renamed
 * in both places. The hooligan's look serves two enemies, the scrapper and the hooligan. The main
 * color of each top is repeated by hand in an enemy record, for example #6f7a45 for the looter,
 * and doesn't follow a change made here.
 */
const FOES = [
  character("hooligan", "Hooligan", ["enemy", "humanoid"], {
    body: ["average", SKIN.pale],
    bottom: ["jeans", "#3a4356"],
    shoes: ["sneakers", SHOES.white],
    top: ["hoodie", "#a83a3f"],
    face: ["scar", "#b06a5c"],
    eyes: "narrow",
    hair: ["cropped", HAIR.brown],
    accessory: ["hood", "#8a2f36"],
  }),
  character("looter", "Looter", ["enemy", "humanoid"], {
    body: ["broad", SKIN.warm],
    bottom: ["utility", "#4c4a42"],
    shoes: ["boots", SHOES.brown],
    top: ["jacket", "#6f7a45"],
    face: ["stubble", HAIR.brown],
    eyes: "narrow",
    hair: ["mohawk", HAIR.dyed],
    accessory: ["respirator", "#c0c4c8"],
  }),
  character("rogue-security", "Rogue Security", ["enemy", "humanoid"], {
    body: ["broad", SKIN.deep],
    bottom: ["greaves", "#3a4048"],
    shoes: ["boots", SHOES.black],
    top: ["armor", "#59636f"],
    eyes: "narrow",
    hair: "",
    accessory: ["visor", "#c94a4a"],
    outline: "#14161b",
  }),
  character("stalker", "Stalker", ["enemy", "caster"], {
    body: ["slim", "#b4bfae"],
    bottom: ["trousers", "#3f4a48"],
    shoes: ["shoes", "#33332f"],
    top: ["coat", "#5c7468"],
    eyes: "wide",
    hair: ["long", HAIR.black],
    accessory: ["hood", "#48605a"],
  }),
  // Covered in gray dust from the pillars, with the white hat of a site manager.
  character("foreman", "The Foreman", ["enemy", "boss"], {
    body: ["broad", "#8f877c"],
    bottom: ["utility", "#b3a98f"],
    shoes: ["boots", SHOES.brown],
    top: ["jacket", "#e0913c"],
    face: ["beard", GREYING],
    eyes: "narrow",
    hair: ["balding", HAIR.grey],
    accessory: ["cap", "#ece8dc"],
  }),
];

/**
 * The ids have to be unique across the three groups, because setsOfFoes keys a map by the sheet id
 * made from each of them, and a later duplicate would replace an earlier one.
 */
export const MODERN_CHARACTERS: GenrePackCharacter[] = [...HEROES, ...TOWNSPEOPLE, ...FOES];
