/*
 * Draws the back-lot rooms that maps can place as stamps. Each `room` call takes a key, a name,
 * tags, a drawing and a legend, and the finished rooms leave together in one list for the pack.
 * Two rooms use the shared legend as it is, and the other two extend a copy with cells that carry
 * their own text.
 */
import { packRooms } from "../../writing/pack-rooms";
import { BACK_LOT, cell } from "../legends";
import { bin, fuseBox, holdall } from "../things";

const room = packRooms("modern", "backlot", "Back Lot");

/**
 * `B` has to name its own ground, because a legend cell describes everything at its position, the
 * floor as well as the bin.
 */
const SERVICE_YARD = room(
  "service-yard",
  "Service Yard",
  ["back-lot", "yard", "service"],
  `
  #########
  #E.uu..E#
  #..,,,..#
  #k.,,,.B#
  #k.,,,..#
  #f.,,,.x#
  ####+####
  `,
  {
    ...BACK_LOT,
    B: cell(
      "cracked-asphalt",
      bin("Yesterday's bread, still wrapped, and £5 that went out with the receipt."),
    ),
  },
);

/**
 * This room has no `+` door. Its way in is the three-cell opening `sss` in the bottom wall, at
 * columns 3 to 5. The car park map places it at (30, 1), so the opening lands at columns 33 to 35,
 * and the scene puts its ramp there.
 */
const CAR_PARK_BAY = room(
  "car-park-bay",
  "Car Park Bay",
  ["back-lot", "parking", "concrete"],
  `
  #########
  #E.t.t.E#
  #.......#
  #.......#
  #t.....t#
  #..sss..#
  ###sss###
  `,
  BACK_LOT,
);

/**
 * The two `+` cells face each other in row 2, and the cells between them are all `.`, so the way
 * through stays straight. The other things stand above or below that row.
 */
const ALLEY = room(
  "alley",
  "Alley",
  ["back-lot", "alley", "narrow"],
  `
  #########
  #uu.E.kf#
  +.......+
  #..~~...#
  #f.~~..u#
  #########
  `,
  BACK_LOT,
);

/**
 * `F` and `K` name gravel as their ground because they stand at the ends of a row that is
 * otherwise drawn with `,`.
 */
const LOCK_UP = room(
  "lock-up",
  "Lock-up",
  ["back-lot", "garage", "store"],
  `
  #########
  #E.kkk.E#
  #.......#
  #,,,,,,,#
  #,,,,,,,#
  #F,,,,,K#
  ####+####
  `,
  {
    ...BACK_LOT,
    K: cell(
      "gravel",
      holdall("Steel, sawn to length, and £18. The receipt says SOLD BY THE FOREMAN, BY THE INCH."),
    ),
    F: cell(
      "gravel",
      fuseBox("The switch clunks. Somewhere under the floor a hammer stops, listens, and goes on."),
    ),
  },
);

export const BACK_LOT_ROOMS = [SERVICE_YARD, CAR_PARK_BAY, ALLEY, LOCK_UP];
