/*
 * Draws the office rooms as stamps on the shared `OFFICE` legend. Each drawing has one `+` in the
 * middle of its bottom wall, so the rooms are all entered from below. Two of them add cells with
 * their own text, and the list at the end hands all the rooms to the pack.
 */
import { packRooms } from "../../writing/pack-rooms";
import { cell, OFFICE } from "../legends";
import { fuseBox, HEATER, locker } from "../things";

const room = packRooms("modern", "office", "Office");

/**
 * The `v` line runs down column 5 from the top row of the room to the `+` in the bottom wall, and
 * keeps the way between the desks open.
 */
const OPEN_PLAN = room(
  "open-plan",
  "Open Plan",
  ["office", "desks", "work"],
  `
  ##L#####L##
  #add.v.dda#
  #.hh.v.hh.#
  #....v....#
  #.dd.v.dd.#
  #.hh.v.hh.#
  #u...v...n#
  #####+#####
  `,
  OFFICE,
);

/**
 * The sides are drawn with `g` instead of `#`, while the corners of the top and bottom walls stay
 * `#`.
 */
const MEETING_ROOM = room(
  "meeting-room",
  "Meeting Room",
  ["office", "meeting", "glass"],
  `
  ###L###
  gb...ng
  g.hhh.g
  g.ddd.g
  g.....g
  ###+###
  `,
  OFFICE,
);

/**
 * The two `v` rows are joined at column 4, where the row between them has a `v` in the middle, and
 * the same column leads on to the door. Drawing a `z` there would cut the upper row off from the
 * `v` cells below.
 */
const SERVER_ROOM = room(
  "server-room",
  "Server Room",
  ["office", "servers", "machinery"],
  `
  ####L####
  #z.z.z.z#
  #vvvvvvv#
  #z.zvz.z#
  #vvvvvvv#
  #F..v..u#
  ####+####
  `,
  {
    ...OFFICE,
    F: cell(
      "carpet-tile",
      fuseBox("The fans stop, think about it, and start again. So does everybody's Monday."),
    ),
  },
);

/**
 * `V` and `W` are both lockers. They need separate letters because the text belongs to the legend
 * cell, and one letter used twice would give both lockers the same words.
 */
const STAFF_ROOM = room(
  "staff-room",
  "Staff Room",
  ["office", "break", "staff"],
  `
  ##L###L##
  #VW...au#
  #.......#
  #..ddd..#
  #..hhh..#
  #H.....n#
  ####+####
  `,
  {
    ...OFFICE,
    V: cell("carpet-tile", locker("Every mug that ever went missing, and £11 for a new one.")),
    W: cell("carpet-tile", locker("A good suit for interviews. The bus fare is in the pocket: £11.")),
    H: cell("carpet-tile", HEATER),
  },
);

export const OFFICE_ROOMS = [OPEN_PLAN, MEETING_ROOM, SERVER_ROOM, STAFF_ROOM];
