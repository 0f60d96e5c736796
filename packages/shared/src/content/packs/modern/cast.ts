import { type GenrePackCharacter, packCharacter } from "../pack-record";
import { personDesign } from "../writing/figures";

const SKIN = { pale: "#e8c0a0", warm: "#d49a74", tan: "#b57a52", deep: "#875438", dark: "#5c3a2a" };
const HAIR = { black: "#23212a", brown: "#5a3b2a", grey: "#a8a6a2", dyed: "#3f8f8a" };
/** Beards and moustaches keep their colour longer than the hair above them. */
const GREYING = "#6d6a68";
const WORK = { denim: "#45628c", hiVis: "#d9d23c", navy: "#2c3850" };
const SHOES = { black: "#26262c", brown: "#54392a", white: "#dcdad2" };

const HEROES = [
  packCharacter(
    "courier",
    "Courier",
    personDesign({
      body: ["average", SKIN.tan],
      bottom: ["jeans", WORK.denim],
      shoes: ["sneakers", SHOES.white],
      top: ["hoodie", "#dd7a35"],
      eyes: "narrow",
      hair: ["ponytail", HAIR.black],
      accessory: ["satchel", WORK.navy],
    }),
    ["hero", "local"],
  ),
  packCharacter(
    "mechanic",
    "Mechanic",
    personDesign({
      body: ["broad", SKIN.deep],
      bottom: ["utility", WORK.navy],
      shoes: ["boots", SHOES.brown],
      top: ["jacket", "#4f7396"],
      face: ["stubble", HAIR.black],
      hair: ["cropped", HAIR.black],
      accessory: ["cap", "#b0483f"],
    }),
    ["hero", "local"],
  ),
  packCharacter(
    "paramedic",
    "Paramedic",
    personDesign({
      body: ["slim", SKIN.pale],
      bottom: ["trousers", "#2f5a45"],
      shoes: ["boots", SHOES.black],
      top: ["blazer", "#3f8460"],
      eyes: "wide",
      hair: ["bob", "#97502f"],
    }),
    ["hero", "support"],
  ),
  packCharacter(
    "doorman",
    "Doorman",
    personDesign({
      body: ["broad", SKIN.dark],
      bottom: ["trousers", "#33343c"],
      shoes: ["shoes", SHOES.black],
      top: ["coat", "#474b5a"],
      face: ["beard", HAIR.black],
      eyes: "narrow",
      hair: ["balding", HAIR.black],
    }),
    ["hero", "melee"],
  ),
  packCharacter(
    "student",
    "Student",
    personDesign({
      body: ["slim", SKIN.warm],
      bottom: ["jeans", WORK.denim],
      shoes: ["sneakers", "#b0483f"],
      top: ["tee", "#e2b84a"],
      eyes: "weary",
      hair: ["curls", HAIR.dyed],
      accessory: ["headphones", "#e6e4de"],
    }),
    ["hero", "support"],
  ),
];

const TOWNSPEOPLE = [
  packCharacter(
    "shopkeeper",
    "Shopkeeper",
    personDesign({
      body: ["average", SKIN.tan],
      bottom: ["trousers", "#5a4f48"],
      shoes: ["shoes", SHOES.brown],
      top: ["apron", "#4a8a54"],
      face: ["moustache", GREYING],
      hair: ["short", HAIR.grey],
    }),
    ["npc", "town", "shop"],
  ),
  packCharacter(
    "office-worker",
    "Office Worker",
    personDesign({
      body: ["average", SKIN.deep],
      bottom: ["trousers", "#4a4456"],
      shoes: ["shoes", SHOES.black],
      top: ["blazer", "#7a5a86"],
      eyes: "weary",
      hair: ["topknot", HAIR.black],
      accessory: ["glasses", "#dbe6ea"],
    }),
    ["npc", "town"],
  ),
  packCharacter(
    "police",
    "Police Officer",
    personDesign({
      body: ["broad", SKIN.warm],
      bottom: ["trousers", WORK.navy],
      shoes: ["boots", SHOES.black],
      top: ["armor", WORK.hiVis],
      eyes: "narrow",
      hair: ["cropped", HAIR.brown],
      accessory: ["cap", WORK.navy],
    }),
    ["npc", "town"],
  ),
  packCharacter(
    "barista",
    "Barista",
    personDesign({
      body: ["slim", SKIN.dark],
      bottom: ["jeans", WORK.denim],
      shoes: ["sneakers", SHOES.white],
      top: ["apron", "#8a5a3c"],
      eyes: "wide",
      hair: ["braid", HAIR.black],
    }),
    ["npc", "town"],
  ),
  packCharacter(
    "caretaker",
    "Caretaker",
    personDesign({
      body: ["average", SKIN.pale],
      bottom: ["utility", "#6a6a66"],
      shoes: ["boots", SHOES.brown],
      top: ["jacket", "#9a8458"],
      face: ["stubble", GREYING],
      hair: ["balding", HAIR.grey],
      accessory: ["satchel", SHOES.brown],
    }),
    ["npc", "town"],
  ),
];

const FOES = [
  packCharacter(
    "hooligan",
    "Hooligan",
    personDesign({
      body: ["average", SKIN.pale],
      bottom: ["jeans", "#3a4356"],
      shoes: ["sneakers", SHOES.white],
      top: ["hoodie", "#a83a3f"],
      face: ["scar", "#b06a5c"],
      eyes: "narrow",
      hair: ["cropped", HAIR.brown],
      accessory: ["hood", "#8a2f36"],
    }),
    ["enemy", "humanoid"],
  ),
  packCharacter(
    "looter",
    "Looter",
    personDesign({
      body: ["broad", SKIN.warm],
      bottom: ["utility", "#4c4a42"],
      shoes: ["boots", SHOES.brown],
      top: ["jacket", "#6f7a45"],
      face: ["stubble", HAIR.brown],
      eyes: "narrow",
      hair: ["mohawk", HAIR.dyed],
      accessory: ["respirator", "#c0c4c8"],
    }),
    ["enemy", "humanoid"],
  ),
  packCharacter(
    "rogue-security",
    "Rogue Security",
    personDesign(
      {
        body: ["broad", SKIN.deep],
        bottom: ["greaves", "#3a4048"],
        shoes: ["boots", SHOES.black],
        top: ["armor", "#59636f"],
        eyes: "narrow",
        hair: "",
        accessory: ["visor", "#c94a4a"],
      },
      "#14161b",
    ),
    ["enemy", "humanoid"],
  ),
  packCharacter(
    "stalker",
    "Stalker",
    personDesign({
      body: ["slim", "#b4bfae"],
      bottom: ["trousers", "#3f4a48"],
      shoes: ["shoes", "#33332f"],
      top: ["coat", "#5c7468"],
      eyes: "wide",
      hair: ["long", HAIR.black],
      accessory: ["hood", "#48605a"],
    }),
    ["enemy", "caster"],
  ),
  // Grey with the dust of the pillars, in the white hat of the man in charge.
  packCharacter(
    "foreman",
    "The Foreman",
    personDesign({
      body: ["broad", "#8f877c"],
      bottom: ["utility", "#b3a98f"],
      shoes: ["boots", SHOES.brown],
      top: ["jacket", "#e0913c"],
      face: ["beard", GREYING],
      eyes: "narrow",
      hair: ["balding", HAIR.grey],
      accessory: ["cap", "#ece8dc"],
    }),
    ["enemy", "boss"],
  ),
];

export const MODERN_CHARACTERS: GenrePackCharacter[] = [...HEROES, ...TOWNSPEOPLE, ...FOES];
