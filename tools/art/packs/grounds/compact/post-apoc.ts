/*
 * Gives the post-apocalyptic pack its one-cell pictures, mostly by keeping chosen ranges of a
 * larger picture and sometimes by drawing the object anew. `COMPACT_OF_PACK` holds the table under
 * the pack's id. The keys are names without the pack's prefix and must match materials that have a
 * shape.
 */
import { type CompactLooks, excerpt, joining, smaller } from "./excerpt";
import { burntCarAhead, carWreckAhead, onLegs, youngDeadTree } from "./things";

/**
 * The kept lengths fill one cell both ways: 15 + 17 = 32 and 17 + 15 = 32.
 */
const DOORWAY = excerpt("12-27 35-52", "37-54 79-94");

/**
 * `long-table` keeps 26 rows above legs of 4 pixels, so its top starts at 30 - 4 - 26 = 0.
 */
export const POST_APOC_COMPACT: CompactLooks = {
  wreck: carWreckAhead,
  "dead-tree": youngDeadTree,
  marker: excerpt("8-12 20-44 50-54", "8-34 51-57"),
  "water-butt": excerpt("8-19 26-36 45-56", "7-22 44-61"),
  "cook-fire": excerpt("6-13 19-28 36-46 52-58", "17-26 33-40 44-60"),
  stall: excerpt("4-8 10-34 120-124", "26-36 40-56 80-86"),
  sandbags: excerpt("2-18 47-63", "28-38 28-38 50-61"),
  watchpost: excerpt("12-18 39-57 78-84", "26-32 54-74 112-118"),
  notice: excerpt("3-24 50-61", "6-26 44-49 54-61"),
  "commons-gate": DOORWAY,
  bunk: excerpt("7-31 49-57", "20-23 26-36 42-56 84-89"),
  stove: excerpt("12-21 23-41 47-52", "24-28 36-41 58-76 84-89"),
  "salvage-shelf": joining("2-4 6-34 59-61", "8-10 21-36 38-53"),
  "long-table": onLegs("3-27 36-44", "19-45", 4),
  "supply-crate": excerpt("5-13 23-39 47-55", "13-17 25-33 35-50 55-59"),
  "shelter-door": DOORWAY,
  "burnt-car": burntCarAhead,
  column: excerpt("0-32", "36-56 79-91"),
  signpost: excerpt("22-40 48-62", "0-20 49-61"),
  "ruin-door": DOORWAY,
  cage: excerpt("5-29 50-58", "21-35 39-57"),
  stalagmite: excerpt("34-58", "27-59"),
  sump: excerpt("15-47", "6-13 37-53 75-84"),
  "grate-door": DOORWAY,
  barricade: joining("6-38", "15-27 32-40 43-55"),
  rubble: smaller(4, 17, 60, 46),
  fungus: smaller(4, 8, 58, 54),
};
