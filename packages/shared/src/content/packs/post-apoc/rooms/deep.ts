/*
 * Draws four underground rooms on the DEEP legend, with things such as a chest or a pump added
 * where a room needs them.
 */
import { packRooms } from "../../writing/pack-rooms";
import { cell, DEEP } from "../legends";
import { chest, crate, pump } from "../things";

const room = packRooms("post-apoc", "deep", "Deep");

/**
 * A grate door at each end of the same row makes this a passage to walk through.
 */
const FLOODED_PASSAGE = room(
  "flooded-passage",
  "Flooded Passage",
  ["deep", "passage", "water"],
  `
  ##E###E##
  #*******#
  +,,,,,,,+
  #,,,,,,,#
  #*******#
  ##E###E##
  `,
  DEEP,
);

/**
 * The Underworks map places this room against its east wall, so a wider drawing would no longer
 * fit there.
 */
const FUNGUS_CHAMBER = room(
  "fungus-chamber",
  "Fungus Chamber",
  ["deep", "blight", "growth"],
  `
  ####E####
  #...*...#
  #f.***.f#
  #..***..#
  #...*..h#
  #f....o.#
  ####+####
  `,
  DEEP,
);

/**
 * P and K are new keys; the s cells stay plain sump material.
 */
const SUMP_ROOM = room(
  "sump-room",
  "Sump Room",
  ["deep", "machinery", "water"],
  `
  ####E####
  #.s...s.#
  #.......#
  #.,,,,,.#
  #.,,,,,.#
  #P.....K#
  ####+####
  `,
  {
    ...DEEP,
    P: cell("wet-stone", pump("The lever drops. Somewhere in the wall a pump remembers its job.")),
    K: cell(
      "wet-stone",
      crate("Fuses, a stone that was a sandwich, and 24 tokens the night shift never spent."),
    ),
  },
);

/**
 * Seven cages stand in two rows of four and three or four, with a clear row beneath each.
 */
const HOLDING_PENS = room(
  "holding-pens",
  "Holding Pens",
  ["deep", "cages", "grim"],
  `
  ##E###E##
  #k.k.k.k#
  #.......#
  #k.k.k.k#
  #.......#
  #.h..S..#
  ####+####
  `,
  {
    ...DEEP,
    S: cell("wet-stone", chest("Confiscated, and labeled by bunk. You take back 16 tokens.")),
  },
);

export const DEEP_ROOMS = [FLOODED_PASSAGE, FUNGUS_CHAMBER, SUMP_ROOM, HOLDING_PENS];
