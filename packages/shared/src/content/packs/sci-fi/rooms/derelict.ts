/*
 * Draws the ruined rooms as stamps. Two of them use DERELICT as it stands, and the control room
 * adds a working breaker.
 */
import { packRooms } from "../../writing/pack-rooms";
import { cell, DERELICT } from "../legends";
import { breaker } from "../things";

const room = packRooms("sci-fi", "derelict", "Derelict");

const COLLAPSED_CORRIDOR = room(
  "collapsed-corridor",
  "Collapsed Corridor",
  ["derelict", "corridor", "ruin"],
  `
  ##E###E##
  #.uuf.x.#
  #..u.xx.#
  +.x.xx..+
  #xx..u..#
  #.x.uuf.#
  ##E###E##
  `,
  DERELICT,
);

/**
 * Scorched deck x borders the seven breach tiles h on every side. The lower decks place this room
 * by its id, so the key and the 9 by 7 size matter there.
 */
const HULL_BREACH = room(
  "hull-breach",
  "Hull Breach",
  ["derelict", "breach", "vacuum"],
  `
  ###E#E###
  #...x...#
  #.xxhx..#
  #.xhhhx.#
  #.xhhhx.#
  #u.xxx.f#
  ####+####
  `,
  DERELICT,
);

const DEAD_CONTROL_ROOM = room(
  "dead-control-room",
  "Dead Control Room",
  ["derelict", "control", "dark"],
  `
  ####E####
  #ddd.ddd#
  #...x...#
  #.d.x.d.#
  #..xx...#
  #.B...uu#
  ####+####
  `,
  {
    ...DERELICT,
    B: cell(
      "dark-deck",
      breaker("You throw it without much hope. Three decks up, somebody's kettle comes on."),
    ),
  },
);

export const DERELICT_ROOMS = [COLLAPSED_CORRIDOR, HULL_BREACH, DEAD_CONTROL_ROOM];
