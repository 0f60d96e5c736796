/*
 * Builds the pack's dungeon rooms from text drawings in which one character stands for one cell. A
 * legend turns the characters into cells: the shared CRYPT legend is spread first, and a room's
 * own letters follow, so they win where both define the same one. People and switches come from
 * the pack's builders, while gates, chests and beds come ready made from the things module.
 */
import { packRooms } from "../../writing/pack-rooms";
import { packThings } from "../../writing/pack-things";
import { CRYPT, cell } from "../legends";
import { bed, chest, GATE } from "../things";

const room = packRooms("fantasy", "crypt", "Dungeon");
const { thing, person } = packThings("fantasy");

/**
 * The text names 60 gold by hand, but the amount itself is set in chest(), so change both
 * together.
 */
const CRYPT_CHAMBER = room(
  "crypt-chamber",
  "Crypt Chamber",
  ["dungeon", "crypt", "tomb"],
  `
  #############
  #C..F...F...#
  #.p.......p.#
  #....gdg....#
  #.p..ddd..p.#
  #....gdg....#
  #.p.......p.#
  #...........#
  ######+######
  `,
  {
    ...CRYPT,
    C: cell(
      "crypt-floor",
      chest("A drinking horn, a child's ring and 60 gold: what was thought enough for a king's journey."),
    ),
    "+": cell("crypt-floor", GATE),
  },
);

/**
 * The lighting of the barrow map looks up the prisoner by an id made from this room's id and
 * "prisoner". Renaming either one leaves that lamp without its event.
 */
const DUNGEON_CELL = room(
  "dungeon-cell",
  "Dungeon Cell",
  ["dungeon", "cell", "prison"],
  `
  #######
  #B...u#
  #.....#
  #u..P.#
  #.....#
  ###+###
  `,
  {
    ...CRYPT,
    B: cell(
      "crypt-floor",
      bed("A watchman's bed, dry and out of the draft. You sleep, and every wound closes."),
    ),
    P: cell(
      "crypt-floor",
      person(
        "prisoner",
        "Prisoner",
        "cultist",
        "I carried the lamp and showed them to their seats. Use the bed. I can't sleep so near to forty men who don't breathe.",
      ),
    ),
    "+": cell("crypt-floor", GATE),
  },
);

/**
 * The lever's activates value is the same string that GATE uses as its id. The lever stands at the
 * west end and the gate in the east wall, and the three rows between them each hold an s cell,
 * staggered so that no row runs straight through.
 */
const TRAPPED_CORRIDOR = room(
  "trapped-corridor",
  "Trapped Corridor",
  ["dungeon", "corridor", "trap"],
  `
  #############
  #....s......#
  #L.....s.x..G
  #........s..#
  #############
  `,
  {
    ...CRYPT,
    L: cell(
      "crypt-floor",
      thing("lever", "Stone Lever", "switch", "lever", {
        text: "The lever drops, and a chain takes hold of the gate. Nobody will shut it behind you. Forty strokes are scratched into the wall beside it, with room for one more.",
        activates: "gate",
      }),
    ),
    G: cell("crypt-floor", GATE),
  },
);

export const DUNGEON_ROOMS = [CRYPT_CHAMBER, DUNGEON_CELL, TRAPPED_CORRIDOR];
