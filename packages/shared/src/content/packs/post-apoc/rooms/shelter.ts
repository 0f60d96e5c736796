/*
 * Draws the shelter's rooms as text grids, in which characters stand for entries of the `SHELTER`
 * legend or for entries that a room adds. Added entries pair a ground with a thing from
 * `things.ts`, and they belong to one room: `K` is a supply cabinet in the bunkroom and infirmary
 * but a crate in the mess hall.
 */
import { packRooms } from "../../writing/pack-rooms";
import { cell, SHELTER } from "../legends";
import { cabinet, cot, crate, FIRE, pump, RACK } from "../things";

const room = packRooms("post-apoc", "shelter", "Shelter");

/**
 * `C` occurs twice in the drawing, so both cots share one text. The single `K` holds the 10 tokens
 * that `cabinet` sets.
 */
const BUNKROOM = room(
  "bunkroom",
  "Bunkroom",
  ["shelter", "sleep", "communal"],
  `
  #yy###yy#
  #c.....c#
  #C.mmm.C#
  #..mmm..#
  #c.mmm.c#
  #......K#
  ####+####
  `,
  {
    ...SHELTER,
    C: cell("concrete", cot("Somebody has folded the blanket back for you. You sleep like a stone.")),
    K: cell("concrete", cabinet("Odd socks, and 10 tokens in the toe of one. You leave the sock.")),
  },
);

/**
 * `K` is a crate here, so its text has to say 24 tokens, not the 10 of a cabinet.
 */
const MESS = room(
  "mess",
  "Mess Hall",
  ["shelter", "mess", "social"],
  `
  ##L###L##
  #.......#
  #=======#
  #=ttttt=#
  #=======#
  #V=====K#
  ####+####
  `,
  {
    ...SHELTER,
    V: cell("salvage-boards", FIRE),
    K: cell(
      "salvage-boards",
      crate("Under the onions, the kitchen's savings: 24 tokens, for whoever goes out next. That's you."),
    ),
  },
);

const INFIRMARY = room(
  "infirmary",
  "Infirmary",
  ["shelter", "medical", "rest"],
  `
  ##L###L##
  #C..v..C#
  #.......#
  #a.....a#
  #.......#
  #K.....a#
  ####+####
  `,
  {
    ...SHELTER,
    C: cell("concrete", cot("Clean sheet, hard pillow, somebody humming next door. You wake up mended.")),
    K: cell("concrete", cabinet("Bandages, boiled and rolled. A patient insisted on paying: 10 tokens.")),
  },
);

const WORKSHOP = room(
  "workshop",
  "Workshop",
  ["shelter", "workshop", "salvage"],
  `
  ####L####
  #aa...kk#
  #.......#
  #..ttt..#
  #.......#
  #R.....P#
  ####+####
  `,
  {
    ...SHELTER,
    R: cell("concrete", RACK),
    P: cell("concrete", pump("The lever sticks, then gives. Outside, a pipe coughs and begins to run.")),
  },
);

export const SHELTER_ROOMS = [BUNKROOM, MESS, INFIRMARY, WORKSHOP];
