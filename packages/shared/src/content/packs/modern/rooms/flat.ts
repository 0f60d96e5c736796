/*
 * Draws the rooms of a home as stamps, all built on the shared `FLAT` legend. A room either uses
 * that legend unchanged or spreads it first and then replaces or adds symbols, so its changes stay
 * local to one drawing. The same capital can therefore mean different things: `N` is a bed in one
 * room and a notice in another.
 */
import { packRooms } from "../../writing/pack-rooms";
import { cell, FLAT } from "../legends";
import { bed, crate, DOOR, fuseBox, HEATER, LIGHT, locker, notice } from "../things";

const room = packRooms("modern", "flat", "Flat");

/**
 * `N` is a bed with its own words for resting, while the locker `V` keeps to the £11 that the
 * pack's other locker texts name.
 */
const BEDSIT = room(
  "bedsit",
  "Bedsit",
  ["flat", "bedroom", "sleep"],
  `
  ##yyyyy##
  #N.....V#
  #..rrr..#
  #..rrr.k#
  #s.....v#
  #n....cf#
  ####+####
  `,
  {
    ...FLAT,
    N: cell(
      "floorboards",
      bed("There's a brick under the low end. You sleep right through, and nothing hurts."),
    ),
    V: cell("floorboards", locker("Two jumpers, and £11 saved towards a third.")),
  },
);

/**
 * The kitchen has another floor, so the symbols for wall, light, floor and door are all replaced
 * with cells on lino. Changing only `.` would leave the ground of the shared legend under the
 * walls and the door. Symbols that are not replaced, such as `o` and `c`, still come from `FLAT`.
 */
const KITCHEN = room(
  "kitchen",
  "Kitchen",
  ["flat", "kitchen", "domestic"],
  `
  ##L###L##
  #fcccc.K#
  #ooooooo#
  #ooooooo#
  #oocccoo#
  #Hooooof#
  ####+####
  `,
  {
    ...FLAT,
    "#": cell("lino", "plaster-wall"),
    L: cell("lino", "plaster-wall", LIGHT),
    ".": cell("lino"),
    "+": cell("lino", "flat-door", DOOR),
    H: cell("lino", HEATER),
    K: cell("lino", crate("The big shop, never put away. The change is still in with the eggs: £25.")),
  },
);

/**
 * The flats map stamps this room at (6, 1), which puts the `+` at column 4 of row 6 on map cell
 * (10, 7). The ground plan in `scenes.ts` leaves that cell blank, so the door can't move in this
 * drawing alone.
 */
const LIVING_ROOM = room(
  "living-room",
  "Living Room",
  ["flat", "living", "domestic"],
  `
  #yyyyyyy#
  #kk...v.#
  #.......#
  #..rrr..y
  #.srrrs.#
  #n.....n#
  ####+####
  `,
  FLAT,
);

/**
 * There are three ways in, at both ends of row 3 and in the middle of the bottom wall. The `rrr`
 * strip covers columns 3 to 5, which centres it on the lower door at column 4.
 */
const STAIRWELL = room(
  "stairwell",
  "Stairwell",
  ["flat", "stairs", "communal"],
  `
  ####L####
  #N.rrr.F#
  #..rrr..#
  +..rrr..+
  #..rrr..#
  #n.rrr.n#
  ####+####
  `,
  {
    ...FLAT,
    N: cell(
      "floorboards",
      notice("DOORS WILL BE PLANED ON TUESDAY. Please be on the side that you would like to be on."),
    ),
    F: cell("floorboards", fuseBox('You push the switch up. On every landing somebody says "At last."')),
  },
);

export const FLAT_ROOMS = [BEDSIT, KITCHEN, LIVING_ROOM, STAIRWELL];
