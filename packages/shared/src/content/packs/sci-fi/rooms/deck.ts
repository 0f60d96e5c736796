/*
 * Draws the deck rooms as small stamps, using DECK and a few letters of their own. The drawing and
 * its legend belong together, so a letter such as B or S can mean something else in the next room.
 */
import { packRooms } from "../../writing/pack-rooms";
import { cell, DECK } from "../legends";
import { BANNER, breaker, drum, supply, terminal } from "../things";

const room = packRooms("sci-fi", "deck", "Deck");

/**
 * The concourse places this room by the id "stamp-sci-fi-corridor-junction", so its key has to
 * stay in step with that string.
 */
export const CORRIDOR_JUNCTION = room(
  "corridor-junction",
  "Corridor Junction",
  ["deck", "corridor", "junction"],
  `
  ##L#N#L##
  #..:::..#
  #..:::..#
  +:::::::+
  #..:::..#
  #..:::..#
  ##L###L##
  `,
  { ...DECK, N: cell("deck", "bulkhead", BANNER) },
);

const ENGINE_ROOM = room(
  "engine-room",
  "Engine Room",
  ["deck", "engineering", "machinery"],
  `
  ###LLL###
  #p.vvv.p#
  #p.:::.p#
  #p.:::.p#
  #k.:::.k#
  #B.:::.D#
  ####+####
  `,
  {
    ...DECK,
    B: cell("deck", breaker("The breaker bites. Along the wall the needles stand up, one after another.")),
    D: cell("deck", drum("A hand's depth of lamp oil, with 6 credits on the bottom, very clean.")),
  },
);

/**
 * Both C letters share one cell, so the two consoles show the same log.
 */
const SECURITY_POST = room(
  "security-post",
  "Security Post",
  ["deck", "security", "checkpoint"],
  `
  ####L####
  #S.....S#
  #..:::..#
  #..C:C..#
  #..:::..#
  ####+####
  `,
  {
    ...DECK,
    S: cell(
      "deck",
      supply("Straps, seals, and 14 credits under a false bottom. They all have a false bottom."),
    ),
    C: cell(
      "deck",
      "console",
      terminal("02:10, hatch opened from below. 02:11, hatch closed from below. 02:12, nobody on camera."),
    ),
  },
);

/**
 * The junction is left out because the pack lists it separately.
 */
export const DECK_ROOMS = [ENGINE_ROOM, SECURITY_POST];
