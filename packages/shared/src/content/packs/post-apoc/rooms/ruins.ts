/*
 * Builds the four rooms of the ruins set from text drawings. The characters of a drawing are
 * looked up in the legend passed with it: `RUINS` as it stands, or a spread of it with extra
 * letters for cells that hold a chest or a notice.
 */
import { packRooms } from "../../writing/pack-rooms";
import { cell, RUINS } from "../legends";
import { chest, notice } from "../things";

const room = packRooms("post-apoc", "ruins", "Ruins");

const COLLAPSED_STREET = room(
  "collapsed-street",
  "Collapsed Street",
  ["ruins", "street", "rubble"],
  `
  ##~~~~~~##
  #........#
  ~..z..u..~
  ~.o...z..~
  #...u....#
  ##~~~~~~##
  `,
  RUINS,
);

/**
 * The extra keys follow the spread so that they win over `RUINS` entries with the same letter.
 * `chest` fixes its gold at 16, so the text has to say 16 too.
 */
const GUTTED_HOUSE = room(
  "gutted-house",
  "Gutted House",
  ["ruins", "interior", "looted"],
  `
  ####L####
  #.u...h.#
  #.......#
  #u.S..o.#
  #.......#
  #.h...u.#
  ####+####
  `,
  {
    ...RUINS,
    L: RUINS["#"],
    S: cell("broken-road", chest("The looters missed the biscuit tin: 16 tokens and a child's first tooth.")),
  },
);

const BURIAL_ROW = room(
  "burial-row",
  "Burial Row",
  ["ruins", "graves", "quiet"],
  `
  """"""""""
  "v..v..v."
  "........"
  "v..v..v."
  "........"
  "."M"...."
  """"""""""
  `,
  {
    ...RUINS,
    M: cell("weedbreak", notice("IF YOU KNEW THEM, ADD A NAME. IF YOU DIDN'T, PULL A WEED.")),
  },
);

const BLOCKED_JUNCTION = room(
  "blocked-junction",
  "Blocked Junction",
  ["ruins", "junction", "blocked"],
  `
  ##~~##
  #....#
  ~.zz.~
  ~..h.~
  #g...#
  #....#
  ##~~##
  `,
  RUINS,
);

export const RUINS_ROOMS = [COLLAPSED_STREET, GUTTED_HOUSE, BURIAL_ROW, BLOCKED_JUNCTION];
