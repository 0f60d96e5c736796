/*
 * Builds the pack's indoor rooms from drawings, with INTERIOR supplying the common letters and
 * each room adding its own. A letter has meaning inside one room: K is a cask in the kitchen, but
 * a person in the store and in the tavern. Because a letter stands for one cell definition, two
 * containers or people with different texts need two letters. Every drawing has a + in its bottom
 * row, and the finished rooms leave together in the exported list.
 */
import { packRooms } from "../../writing/pack-rooms";
import { packThings } from "../../writing/pack-things";
import { cell, INTERIOR } from "../legends";
import { BANNER, BRAZIER, bed, cask, chest, crate, DOOR } from "../things";

const room = packRooms("fantasy", "interior", "Interior");
const { thing, person } = packThings("fantasy");

/**
 * The first argument of cell is the ground under the object. Chest and bed name the boards
 * themselves, so a different floor in this room has to be set for them as well.
 */
const COTTAGE_BEDROOM = room(
  "cottage-bedroom",
  "Cottage Bedroom",
  ["interior", "bedroom", "house"],
  `
  ##T###T##
  #ss...cB#
  #.......#
  #..rrr..#
  #..rrr..#
  #.......#
  ####+####
  `,
  {
    ...INTERIOR,
    c: cell("boards", chest("Winter blankets. A dowry is sewn into the last of them: 60 gold.")),
    B: cell("boards", bed("Clean straw and a heavy quilt. You sleep until nothing hurts.")),
  },
);

/**
 * The casks k and K hold 8 gold apiece and the crate 12, so the kitchen yields 28 in total. The
 * amounts come from the builders, and the texts only repeat them.
 */
const COTTAGE_KITCHEN = room(
  "cottage-kitchen",
  "Cottage Kitchen",
  ["interior", "kitchen", "house"],
  `
  #T#####T#
  #ssh..kK#
  #.,,,...#
  #...mm..#
  #...mm.c#
  #.......#
  ##+######
  `,
  {
    ...INTERIOR,
    c: cell("boards", crate("Onions, and under the onions a purse with 12 gold.")),
    k: cell("boards", cask("Vinegar, and 8 gold that have gone green in it.")),
    K: cell(
      "boards",
      cask("Dark ale, laid down for a wedding. The groom's 8 gold are tucked behind the hoop."),
    ),
  },
);

/**
 * The keeper stands in row 2 behind a counter that fills most of row 3, so a customer in row 4 is
 * two cells away. A reach of 2.25 is slightly more than that gap. It is written after the spread
 * of person(), so it replaces a reach that the builder may have set.
 */
const GENERAL_STORE = room(
  "general-store",
  "General Store",
  ["interior", "shop"],
  `
  ##T#####T##
  #sssssssss#
  #....K....#
  #.mmmmmmm.#
  #.........#
  #ss.....cC#
  #.........#
  #####+#####
  `,
  {
    ...INTERIOR,
    K: cell("boards", {
      ...person(
        "keeper",
        "Shopkeeper",
        "innkeeper",
        "I sold the Warden forty lamps. At night I can see them burning, through the cracks in my cellar floor.",
      ),
      reach: 2.25,
    }),
    c: cell("boards", crate("Straw that lamps were packed in. The Warden's change is still here: 12 gold.")),
    C: cell("boards", crate("Candles, and a cash box with 12 gold that nobody thought to lock.")),
  },
);

/**
 * One chest and two casks give 60 + 8 + 8 = 76 gold here. The chest text tells of the same coins
 * the innkeeper offers in his line, so the two should be edited together.
 */
const TAVERN = room(
  "tavern",
  "Tavern Room",
  ["interior", "tavern", "inn"],
  `
  #T#########T#
  #kbs..K.hh.c#
  #...........#
  #.mm.....mm.#
  #.mm.....mm.#
  #...........#
  #.mm.....mm.#
  #.mm.....mm.#
  ######+######
  `,
  {
    ...INTERIOR,
    K: cell(
      "boards",
      person(
        "innkeeper",
        "Innkeeper",
        "innkeeper",
        "Forty men paid me for the supper they'd have when they came back up. It's in the chest by the fire. Take it. I can't look at it any more.",
      ),
    ),
    c: cell("boards", chest("Forty small piles of coin, counted twice. You take the 60 gold.")),
    k: cell("boards", cask("Empty, but for what has rolled out of drinkers' pockets: 8 gold.")),
    b: cell("boards", cask("Somebody keeps his dice money under this cask. Kept it. You find 8 gold.")),
  },
);

/**
 * Other rooms take s, m and + from INTERIOR unchanged. This one redefines them so that shelf,
 * table and door stand on the stone floor that its other objects name. Without these entries the
 * inherited ground would show under them.
 */
const SMITHY = room(
  "smithy",
  "Smithy",
  ["interior", "workshop", "shop"],
  `
  ###T#####T#
  #ss,F,,,F,#
  #,,,,,,,,,#
  #,,,,,S,,c#
  #,mm,,,,,C#
  #,mm,,,,,,#
  #,,,,,,,,,#
  #####+#####
  `,
  {
    ...INTERIOR,
    s: cell("stone-floor", "shelf"),
    m: cell("stone-floor", "table"),
    "+": cell("stone-floor", DOOR),
    F: cell("stone-floor", BRAZIER),
    S: cell(
      "stone-floor",
      person(
        "smith",
        "Blacksmith",
        "smith",
        "The Grey King's armor was made on this anvil. Block the heavy swing, then strike under the arm. Hurt him and he gets quick, so keep some strength back.",
      ),
    ),
    c: cell("stone-floor", crate("Nails by the hundred, and 12 gold that were mistaken for nails.")),
    C: cell("stone-floor", crate("One spur, finished, and 12 gold for the pair. The order is the Warden's.")),
  },
);

/**
 * The mage stands inside the block of r cells, so his cell names the rug as its ground; boards
 * there would cut a hole in it. The altar passes the same "active" action that the torch and the
 * brazier use.
 */
const STUDY = room(
  "study",
  "Scholar's Study",
  ["interior", "study", "library"],
  `
  #T#####T#
  #ssB.sss#
  #.......#
  #.rrrr.A#
  #.rrMr.m#
  #.......#
  ####+####
  `,
  {
    ...INTERIOR,
    M: cell(
      "rug",
      person(
        "scholar",
        "Court Mage",
        "mage",
        "Every book agrees that the Grey King was buried. Not one of them says that he had died.",
      ),
    ),
    B: cell(
      "boards",
      thing("books", "Bookshelf", "readable", "bookshelf", {
        text: "A history of the valley. The chapter on the barrow has been cut out with a good sharp knife.",
      }),
    ),
    A: cell(
      "boards",
      thing("altar", "Rune Altar", "readable", "rune-altar", {
        action: "active",
        text: "The runes are warm. They spell a name, and stop one letter short.",
      }),
    ),
  },
);

/**
 * The strip of r cells, columns 6 to 8, joins the openings in the top and bottom walls at column
 * 7, and the pillars and tables are mirrored around it. Both guards share the id "guard" but need
 * the letters G and H because their lines differ. The pillars reuse "timber", the name of the wall
 * material.
 */
const GREAT_HALL = room(
  "great-hall",
  "Keep Great Hall",
  ["interior", "hall", "keep"],
  `
  ###T###+###T###
  #.N..GrrrH..N.#
  #.....rrr.....#
  #.p.p.rrr.p.p.#
  #.....rrr.....#
  #.mmm.rrr.mmm.#
  #.mmm.rrr.mmm.#
  #.....rrr.....#
  #.p.p.rrr.p.p.#
  #.....rrr.....#
  #######+#######
  `,
  {
    ...INTERIOR,
    p: cell("boards", "timber"),
    N: cell("boards", BANNER),
    G: cell(
      "boards",
      person(
        "guard",
        "Keep Guard",
        "guard",
        "Forty cups, and I polish them all. They'll want to find it as they left it.",
      ),
    ),
    H: cell(
      "boards",
      person("guard", "Keep Guard", "guard", "Sit where you like. Not there. That's the Warden's."),
    ),
  },
);

export const INTERIOR_ROOMS = [
  COTTAGE_BEDROOM,
  COTTAGE_KITCHEN,
  GENERAL_STORE,
  TAVERN,
  SMITHY,
  STUDY,
  GREAT_HALL,
];
