/*
 * Draws the laboratory rooms as stamps on top of LAB, adding terminals, breakers and supplies with
 * their own texts.
 */
import { packRooms } from "../../writing/pack-rooms";
import { cell, LAB } from "../legends";
import { breaker, supply, terminal } from "../things";

const room = packRooms("sci-fi", "lab", "Lab");

/**
 * C is set on cleanroom floor, unlike the plain bench e, because its two tiles are the lower
 * corners of the w patch.
 */
const RESEARCH_LAB = room(
  "research-lab",
  "Research Lab",
  ["lab", "research", "clean"],
  `
  ##L###L##
  #aa...aa#
  #.wwwww.#
  #.weeew.#
  #.wwwww.#
  #.CwwwC.#
  ####+####
  `,
  {
    ...LAB,
    C: cell(
      "cleanroom",
      "bench",
      terminal("SAMPLE 9 GROWS TOWARDS SPEECH. Would the night shift please stop reading the log aloud."),
    ),
  },
);

const SPECIMEN_STORE = room(
  "specimen-store",
  "Specimen Store",
  ["lab", "storage", "specimens"],
  `
  ####L####
  #k.k.k.k#
  #.......#
  #y.y.y.y#
  #.......#
  #S.....S#
  ####+####
  `,
  {
    ...LAB,
    S: cell(
      "lab-floor",
      supply("Packing foam, 14 credits, and an empty jar. The lid was screwed on from the inside."),
    ),
  },
);

/**
 * LAB has no letter for the core, so R is defined here, and its six tiles form a ring. The breaker
 * and the terminal stand in opposite corners by the door. The terminal's figures add up: 100
 * percent less the 94 that arrive leaves the six it asks about.
 */
const REACTOR_CONTROL = room(
  "reactor-control",
  "Reactor Control",
  ["lab", "reactor", "control"],
  `
  ###LLL###
  #..R.R..#
  #.R...R.#
  #..R.R..#
  #.......#
  #B.....C#
  ####+####
  `,
  {
    ...LAB,
    R: cell("lab-floor", "core"),
    B: cell(
      "lab-floor",
      breaker("The rods rise by a hand's breadth. The room gets bluer, and a little warmer."),
    ),
    C: cell(
      "lab-floor",
      "bench",
      terminal(
        "OUTPUT 100 PERCENT. ARRIVING UPSTAIRS: 94. I have asked the lower decks about the other six.",
      ),
    ),
  },
);

export const LAB_ROOMS = [RESEARCH_LAB, SPECIMEN_STORE, REACTOR_CONTROL];
