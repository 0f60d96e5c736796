/*
 * Builds the pack's outdoor village rooms from drawings and the shared VILLAGE legend, with local
 * letters spread over it where a room needs other ground or objects. People and the fountain are
 * made with the pack's builders, and banner, crate and gate are shared things. The cottage also
 * passes a second object that lays a scenery piece over its drawing.
 */
import { packRooms } from "../../writing/pack-rooms";
import { packThings } from "../../writing/pack-things";
import { cell, VILLAGE } from "../legends";
import { BANNER, crate, GATE } from "../things";

const room = packRooms("fantasy", "village", "Village");
const { thing, person } = packThings("fantasy");

/**
 * The digits fit the nine cells of the 3 by 3 hearth piece, read row by row: 1, 3, 7 and 9 form
 * the corners, and 2, 4, 6 and 8 repeat along the edges. The 5 lies over the W among the roof
 * cells, and the dot in 7888.8889 falls on the door at column 4. The layout has five rows, so the
 * yard below the walls has no overlay. Keep both grids nine wide.
 */
const THATCHED_COTTAGE = room(
  "thatched-cottage",
  "Thatched Cottage",
  ["exterior", "house", "building"],
  `
  RRRRRRRRR
  RRRRRRRRR
  RRRRRRRRR
  RRRRWRRRR
  WWWW+WWWW
  .........
  b.......b
  `,
  { ...VILLAGE, R: cell("cobble", "thatch") },
  {
    piece: "fantasy-hearth",
    layout: ["122222223", "4.......6", "4.......6", "4...5...6", "7888.8889"],
  },
);

/**
 * Here s is a stall sign, although the indoor rooms use that letter for shelves. Signs, barrels,
 * fountain and farmer name flagstone as their ground to match the paving around them.
 */
const MARKET_PLAZA = room(
  "market-plaza",
  "Market Plaza",
  ["exterior", "plaza", "market"],
  `
  gggggfffggggg
  gfffffffffffg
  gfbbfffffbbfg
  gfsffffffVsfg
  gfffffffffffg
  gfffffOfffffg
  gfffffffffffg
  gggfffffffggg
  gggggfffggggg
  ggggggggggggg
  ggggggggggggg
  `,
  {
    ...VILLAGE,
    s: cell("flagstone", "stall-sign"),
    b: cell("flagstone", "barrel"),
    O: cell("flagstone", thing("fountain", "Village Fountain", "decor", "fountain")),
    V: cell(
      "flagstone",
      person(
        "farmer",
        "Farmer",
        "farmer",
        "My spade went through into somebody's hall last week. There was a long table down there, laid for supper. I put the turf back.",
      ),
    ),
  },
);

/**
 * The lane is open at both ends and has no door. Barrel and crate stand on opposite sides, which
 * leaves column 3, counted from 0, clear from top to bottom.
 */
const ALLEY = room(
  "alley",
  "Village Alley",
  ["exterior", "alley", "street"],
  `
  WW...WW
  WT...TW
  WW..bWW
  WW...WW
  WW...WW
  WWc..WW
  WW...WW
  WT...TW
  WW...WW
  `,
  { ...VILLAGE, c: cell("cobble", crate("Broken pots. One of them has kept its 12 gold.")) },
);

/**
 * The dot is redefined as grass, and banners and guards name the same grass, so a new yard surface
 * means changing those letters too. The f cells in column 6 lead down between the guards to the
 * gate.
 */
const KEEP_COURTYARD = room(
  "keep-courtyard",
  "Keep Courtyard",
  ["exterior", "courtyard", "keep"],
  `
  WWWTWWWWWTWWW
  W..fffffff..W
  W.Nf.....fN.W
  W..f.fff.f..W
  W..f.fff.f..W
  W..f.fof.f..W
  W..fffffff..W
  W.....f.....W
  W....GfH....W
  W.....f.....W
  WWWTWW+WWTWWW
  `,
  {
    ...VILLAGE,
    ".": cell("village-grass"),
    o: cell("flagstone", "well"),
    N: cell("village-grass", BANNER),
    G: cell(
      "village-grass",
      person(
        "guard",
        "Gate Guard",
        "guard",
        "The Warden took forty men below and left the two of us to hold the keep. So far it has held still.",
      ),
    ),
    H: cell(
      "village-grass",
      person(
        "guard",
        "Gate Guard",
        "guard",
        "Put your ear to the well at night and you can hear them. It sounds like supper.",
      ),
    ),
    "+": cell("cobble", GATE),
  },
);

export const VILLAGE_ROOMS = [THATCHED_COTTAGE, MARKET_PLAZA, ALLEY, KEEP_COURTYARD];
