/*
 * Maps modern scenery to functions that fit its picture into one cell. Most entries keep chosen
 * ranges of columns and rows and add an outline.
 */
import { counter } from "../../../terrain/objects/counters";
import { type CompactLooks, excerpt, joining } from "./excerpt";
import { instead, onLegs } from "./things";

/**
 * Shared by all five doors, so their pictures must have frame and handle in the same places. It
 * keeps 15 + 17 columns and 17 + 15 rows.
 */
const DOORWAY = excerpt("12-27 35-52", "37-54 79-94");

/**
 * Shelves, counters, the till and the ramp use joining, which adds no outline, because an edge
 * around each cell would break up a row of them. The counter also brings its own drawing, made
 * with the material's paint.
 */
export const MODERN_COMPACT: CompactLooks = {
  bench: excerpt("22-38 58-74", "22-28 33-59"),
  lamppost: excerpt("0-32", "6-15 60-66 74-91"),
  planter: excerpt("5-21 43-59", "22-40 46-60"),
  "street-sign": excerpt("3-20 30-38 44-51", "5-22 47-62"),
  "shop-door": DOORWAY,
  roadworks: excerpt("12-28 36-52", "0-32"),
  bed: excerpt("4-31 55-60", "33-38 46-56 68-79 85-91"),
  sofa: excerpt("2-6 12-16 20-36 80-84 90-94", "6-9 15-33 40-45 50-56"),
  bookcase: joining("2-4 6-34 59-61", "8-10 21-36 38-53"),
  counter: instead(
    (paint) => counter({ top: paint, front: "cream", doors: 3 }),
    joining("32-64", "14-24 30-37 44-59"),
  ),
  fridge: excerpt("9-20 28-43 49-55", "8-12 26-41 43-56"),
  television: excerpt("4-20 43-59", "8-10 17-32 37-46 53-59"),
  "flat-door": DOORWAY,
  desk: excerpt("35-39 50-58 62-78 86-90", "1-3 6-16 19-28 30-34 52-59"),
  "filing-cabinet": excerpt("7-15 24-40 49-57", "16-20 28-41 76-91"),
  "water-cooler": excerpt("0-32", "6-18 29-35 37-44 51-58"),
  "server-rack": excerpt("0-32", "6-10 16-40 87-91"),
  whiteboard: excerpt("3-7 10-12 18-39 53-55 58-61", "6-9 17-36 41-45 54-60"),
  "office-door": DOORWAY,
  aisle: joining("2-4 6-34 59-61", "8-10 21-36 38-53"),
  till: joining("59-91", "5-12 15-34 52-58"),
  freezer: excerpt("3-31 57-61", "14-33 39-44 50-58"),
  produce: excerpt("3-31 55-59", "15-34 47-59"),
  column: excerpt("3-10 13-19 23-29", "0-10 20-33 82-91"),
  "precinct-door": DOORWAY,
  dumpster: excerpt("2-18 46-62", "13-27 35-48 55-60"),
  "concrete-pillar": excerpt("0-32", "3-10 60-83 89-91"),
  "security-light": onLegs("9-30", "4-20", 8, "steel"),
  ramp: joining("32-64", "50-82"),
  "fire-door": DOORWAY,
  "fly-tipping": excerpt("5-17 38-58", "29-61"),
};
