/*
 * Draws four reusable rooms for the settlement, using the COMMONS legend as it is or with a few
 * keys added or replaced. Within a drawing the rows have equal width.
 */
import { packRooms } from "../../writing/pack-rooms";
import { packThings } from "../../writing/pack-things";
import { COMMONS, cell } from "../legends";
import { BANNER, BARRICADE, butt, notice, radio } from "../things";

const room = packRooms("post-apoc", "commons", "Commons");
const { person } = packThings("post-apoc");

/**
 * The Commons map places this room as "stamp-post-apoc-wall-run", so its key and size matter
 * there.
 */
const WALL_RUN = room(
  "wall-run",
  "Wall Run",
  ["commons", "wall", "defence"],
  `
  ##L####L##
  ....ss....
  ..........
  `,
  COMMONS,
);

/**
 * The three capitals are new keys, so the stalls and boardwalk keep their shared meaning.
 */
const MARKET_ROW = room(
  "market-row",
  "Market Row",
  ["commons", "market", "trade"],
  `
  .tt.tt.tt.
  .tt....tt.
  ....C.....
  B========N
  .========.
  `,
  {
    ...COMMONS,
    B: cell("packed-dirt", BANNER),
    N: cell(
      "packed-dirt",
      notice("TODAY: turnip. WANTED: jars with lids. FOUND: one boot, left. The right one is welcome too."),
    ),
    C: cell(
      "packed-dirt",
      person(
        "market-cook",
        "Cook",
        "cook",
        "One ladle each, then seconds for whoever dug today. There's always a bowl over, in case somebody comes in off the road.",
      ),
    ),
  },
);

/**
 * W and b stand at the two ends of one row: W is a butt with a message, b only the water-butt
 * material.
 */
const GROWING_PLOT = room(
  "growing-plot",
  "Growing Plot",
  ["commons", "farm", "green"],
  `
  ..........
  .qqqqqqqq.
  .qqqqqqqq.
  ..........
  .qqqqqqqq.
  Wqqqqqqqqb
  ..........
  `,
  {
    ...COMMONS,
    W: cell(
      "packed-dirt",
      butt("At the bottom lie 4 tokens, thrown in to wish for rain. You take them and leave the wish."),
    ),
  },
);

/** The only entrance through the settlement's wall, so its door is a gate. */
const GATE_HOUSE = room(
  "gate-house",
  "Gate House",
  ["commons", "gate", "watch"],
  `
  ###L###
  #p...p#
  #.....#
  #s.R.s#
  #.....#
  ###+###
  `,
  {
    ...COMMONS,
    R: cell(
      "packed-dirt",
      radio('"Two carts and a goat on the salt road, all friendly." A hiss. "Not the goat."'),
    ),
    "+": cell("packed-dirt", "commons-gate", BARRICADE),
  },
);

/**
 * The pack spreads this list into its stampSpecs, so a room left out of it is not planned.
 */
export const COMMONS_ROOMS = [WALL_RUN, MARKET_ROW, GROWING_PLOT, GATE_HOUSE];
