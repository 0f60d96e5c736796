/*
 * Defines the looks of the fantasy pack's people as data: an id, a name, tags and a design made of
 * a style and a color for each part of the body. The colors come mostly from the shared palettes
 * at the top, so a change to one palette entry recolors each figure that uses it. The ids are also
 * keys: pack expansion builds sheet asset ids and clip slugs from them, and the maps refer to some
 * of them by name.
 */
import type { GenrePackCharacter } from "../pack-record";
import { character } from "../writing/figures";

/**
 * Skin tones for the living. The skeleton and the dark knight use colors from outside this
 * palette.
 */
const SKIN = { pale: "#e8bd9c", warm: "#d89b73", tan: "#bd8055", deep: "#8f5a3c", dark: "#67402e" };
/**
 * Where a face entry has a color, it repeats the figure's hair color, so that beard and hair
 * match. Change both together.
 */
const HAIR = { black: "#2b2530", brown: "#5b3d2a", auburn: "#97482a", grey: "#b9b4a8" };
/**
 * Shared across roles: forest, for example, colors the ranger's cloak, the innkeeper's apron, the
 * elder's coat and the brigand's hood.
 */
const CLOTH = {
  linen: "#cdbb93",
  forest: "#48683f",
  wine: "#84313f",
  royal: "#3d5596",
  earth: "#806040",
  slate: "#5b6473",
};
const LEATHER = { dark: "#4b3427", tan: "#8d6239" };
/**
 * Worn by the knight and the keep guard, which sets them apart from the dark knight's duller
 * armor.
 */
const STEEL = "#98a5b8";
/** Iron that has been in a barrow for three hundred years. */
const GRAVE_IRON = "#757b8c";
/**
 * Ties two enemies together: the dark knight's cloak and the cultist's hood.
 */
const SHROUD = "#3a2235";
/**
 * Used for both the skeleton's body and its hair, so the cropped hair blends into the skull.
 */
const BONE = "#ddd3b6";

/**
 * The first tag gives the role: five heroes, five townspeople tagged npc and five enemies. Each
 * design has a body, hair, top, bottom and shoes, while face, eyes, accessory and outline are
 * optional. Eyes can be a style alone, or a style with a color, as in the red eyes of the skeleton
 * and the dark knight. A robe is paired with a long skirt of the same color, so that the two read
 * as one garment. Before renaming an id, look for its uses: "knight" has clips of its own, the
 * barrow's king is drawn as "dark-knight", and the village uses "cleric", "elder" and "guard".
 */
export const FANTASY_CHARACTERS: GenrePackCharacter[] = [
  character("knight", "Knight", ["hero", "melee"], {
    body: ["broad", SKIN.warm],
    hair: ["cropped", HAIR.brown],
    face: ["stubble", HAIR.brown],
    top: ["armor", STEEL],
    bottom: ["greaves", STEEL],
    shoes: ["tallboots", LEATHER.dark],
  }),
  character("ranger", "Ranger", ["hero", "ranged"], {
    body: ["slim", SKIN.tan],
    hair: ["ponytail", HAIR.auburn],
    eyes: "narrow",
    top: ["vest", LEATHER.tan],
    bottom: ["breeches", CLOTH.earth],
    shoes: ["boots", LEATHER.dark],
    accessory: ["cloak", CLOTH.forest],
  }),
  character("mage", "Court Mage", ["hero", "caster"], {
    body: ["slim", SKIN.dark],
    hair: ["long", HAIR.black],
    eyes: "weary",
    top: ["robe", CLOTH.royal],
    bottom: ["longskirt", CLOTH.royal],
    shoes: ["shoes", LEATHER.dark],
    accessory: ["hood", CLOTH.royal],
  }),
  character("cleric", "Cleric", ["hero", "support"], {
    body: ["average", SKIN.pale],
    hair: ["bob", HAIR.auburn],
    eyes: "wide",
    top: ["robe", CLOTH.linen],
    bottom: ["longskirt", CLOTH.linen],
    shoes: ["sandals", LEATHER.tan],
  }),
  character("rogue", "Rogue", ["hero", "melee"], {
    body: ["slim", SKIN.deep],
    hair: ["braid", HAIR.black],
    eyes: "narrow",
    top: ["jacket", CLOTH.wine],
    bottom: ["trousers", CLOTH.slate],
    shoes: ["boots", LEATHER.dark],
    accessory: ["satchel", LEATHER.tan],
  }),
  character("guard", "Keep Guard", ["npc", "town"], {
    body: ["broad", SKIN.tan],
    hair: ["short", HAIR.black],
    face: ["moustache", HAIR.black],
    top: ["armor", STEEL],
    bottom: ["trousers", CLOTH.wine],
    shoes: ["boots", LEATHER.dark],
  }),
  character("smith", "Blacksmith", ["npc", "town", "shop"], {
    body: ["broad", SKIN.deep],
    hair: ["balding", HAIR.black],
    face: ["beard", HAIR.black],
    top: ["apron", LEATHER.tan],
    bottom: ["trousers", CLOTH.slate],
    shoes: ["boots", LEATHER.dark],
  }),
  character("innkeeper", "Innkeeper", ["npc", "town", "shop"], {
    body: ["average", SKIN.warm],
    hair: ["curls", HAIR.auburn],
    eyes: "wide",
    top: ["apron", CLOTH.forest],
    bottom: ["skirt", CLOTH.linen],
    shoes: ["shoes", LEATHER.dark],
  }),
  character("farmer", "Farmer", ["npc", "town"], {
    body: ["average", SKIN.tan],
    hair: ["short", HAIR.brown],
    face: ["stubble", HAIR.brown],
    top: ["shirt", CLOTH.linen],
    bottom: ["breeches", CLOTH.earth],
    shoes: ["sandals", LEATHER.tan],
    accessory: ["hat", "#c69f4e"],
  }),
  character("elder", "Village Elder", ["npc", "town"], {
    body: ["slim", SKIN.pale],
    hair: ["long", HAIR.grey],
    face: ["beard", HAIR.grey],
    eyes: "weary",
    top: ["coat", CLOTH.forest],
    bottom: ["longskirt", CLOTH.earth],
    shoes: ["shoes", LEATHER.dark],
  }),
  character("bandit", "Bandit", ["enemy", "humanoid"], {
    body: ["average", SKIN.warm],
    hair: ["mohawk", HAIR.auburn],
    face: "scar",
    eyes: "narrow",
    top: ["vest", LEATHER.dark],
    bottom: ["shorts", CLOTH.earth],
    shoes: ["boots", LEATHER.dark],
  }),
  character("brigand", "Brigand Archer", ["enemy", "ranged"], {
    body: ["slim", SKIN.tan],
    hair: ["topknot", HAIR.black],
    eyes: "narrow",
    top: ["jacket", CLOTH.earth],
    bottom: ["breeches", CLOTH.slate],
    shoes: ["boots", LEATHER.dark],
    accessory: ["hood", CLOTH.forest],
  }),
  character("skeleton", "Risen Skeleton", ["enemy", "undead"], {
    body: ["slim", BONE],
    hair: ["cropped", BONE],
    eyes: ["narrow", "#d0502e"],
    top: ["vest", "#4c3b33"],
    bottom: ["shorts", "#3d3531"],
    shoes: ["sandals", "#4c3b33"],
    outline: "#4a4638",
  }),
  character("dark-knight", "Dark Knight", ["enemy", "boss"], {
    body: ["broad", "#a9a7a4"],
    hair: ["cropped", HAIR.grey],
    eyes: ["narrow", "#d0502e"],
    top: ["armor", GRAVE_IRON],
    bottom: ["greaves", GRAVE_IRON],
    shoes: ["tallboots", "#3c3d48"],
    accessory: ["cloak", SHROUD],
  }),
  character("cultist", "Cultist", ["enemy", "caster"], {
    body: ["slim", SKIN.pale],
    hair: ["cropped", HAIR.black],
    eyes: "narrow",
    top: ["robe", "#643a5c"],
    bottom: ["longskirt", "#643a5c"],
    shoes: ["shoes", LEATHER.dark],
    accessory: ["hood", SHROUD],
  }),
];
