/*
 * Draws the living rooms as stamps on top of HABITAT. Rooms with something to use spread the table
 * and add letters with their own texts, while the observation deck and hydroponics use it
 * unchanged. Those two are also placed in the habitat map by id, so their keys, sizes and door
 * positions matter outside this module.
 */
import { packRooms } from "../../writing/pack-rooms";
import { packThings } from "../../writing/pack-things";
import { cell, HABITAT } from "../legends";
import { bunk, HEATER, locker, supply } from "../things";

const room = packRooms("sci-fi", "habitat", "Habitat");
const { person } = packThings("sci-fi");

/**
 * Viewports take the place of the top wall, so the lamps sit in the side walls instead. It is
 * exported by itself and left out of HABITAT_ROOMS, as the pack lists it directly.
 */
export const OBSERVATION_DECK = room(
  "observation-deck",
  "Observation Deck",
  ["habitat", "viewport", "quiet"],
  `
  #ooooooo#
  #.......#
  #.rrrrr.#
  #.rrrrr.#
  L.t...t.L
  #.......#
  ####+####
  `,
  HABITAT,
);

/**
 * The b bunks are plain scenery here, and the N bunks are the ones with a text.
 */
const CREW_QUARTERS = room(
  "crew-quarters",
  "Crew Quarters",
  ["habitat", "quarters", "sleep"],
  `
  ##L###L##
  #..b.b..#
  #N.....N#
  #..rrr..#
  #..rrr..#
  #l.....l#
  ####+####
  `,
  {
    ...HABITAT,
    N: cell(
      "hab-floor",
      bunk("Clean sheet, humming wall. You wake before the lights do, and nothing hurts."),
    ),
    l: cell("hab-floor", locker("Half a uniform and 9 credits. The other half is out on shift.")),
  },
);

/**
 * The cook takes "quartermaster" as third argument, the same value Basso has in the concourse.
 */
const MESS_HALL = room(
  "mess-hall",
  "Mess Hall",
  ["habitat", "mess", "social"],
  `
  ##L#####L##
  #.........#
  #.ttt.ttt.#
  #.........#
  #.ttt.ttt.#
  #.........#
  #K...Q...H#
  #####+#####
  `,
  {
    ...HABITAT,
    K: cell(
      "hab-floor",
      supply("Coffee, sugar, and the jar for broken plates: 14 credits. You break nothing."),
    ),
    H: cell("hab-floor", HEATER),
    Q: cell(
      "hab-floor",
      person(
        "cook",
        "Cook",
        "quartermaster",
        "Hot food at the change of shift, cold food if you're late. It's the same food.",
      ),
    ),
  },
);

const HYDROPONICS = room(
  "hydroponics",
  "Hydroponics Bay",
  ["habitat", "garden", "green"],
  `
  ##L###L##
  #ggg.ggg#
  #ngg.ngg#
  #.......#
  #ggg.ggg#
  #ngg.ngg#
  ####+####
  `,
  HABITAT,
);

/**
 * M reuses the carpet cell, so its five tiles draw a cross on the floor.
 */
const MEDBAY = room(
  "medbay",
  "Medbay",
  ["habitat", "medical", "rest"],
  `
  ##L###L##
  #N.....N#
  #...M...#
  #..MMM..#
  #...M...#
  #l.....S#
  ####+####
  `,
  {
    ...HABITAT,
    M: HABITAT.r,
    N: cell("hab-floor", bunk("You lie down under the scanner. It finds everything, and mends it.")),
    S: cell("hab-floor", supply("Bandages past their date, and 14 credits, which don't have one.")),
    l: cell(
      "hab-floor",
      locker("Patients' gowns, and 9 credits in the pocket of one. Gowns don't usually have pockets."),
    ),
  },
);

export const HABITAT_ROOMS = [CREW_QUARTERS, MESS_HALL, HYDROPONICS, MEDBAY];
