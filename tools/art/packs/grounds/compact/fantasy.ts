/*
 * Maps fantasy scenery to functions that shrink its picture to one cell, mostly by keeping
 * selected columns and rows.
 */
import { type CompactLooks, excerpt, joining, smaller } from "./excerpt";
import { onLegs, smallHearth, smallWell, steps, youngTree } from "./things";

/**
 * The ranges of an excerpt may add up to at most one cell: the door keeps 16 + 16 columns. Larger
 * sums throw only when drawn.
 */
export const FANTASY_COMPACT: CompactLooks = {
  "field-tree": youngTree,
  "field-sign": excerpt("22-40 48-62", "0-20 49-61"),
  door: excerpt("14-30 34-50", "43-58 78-95"),
  crate: excerpt("6-32", "29-61"),
  well: smallWell,
  "stall-sign": onLegs("22-26 27-39 42-56", "16-38", 6),
  table: onLegs("26-33 26-41 74-79 3-8", "19-45", 4),
  bed: excerpt("6-22 42-58", "27-37 47-50 52-65 82-88"),
  shelf: joining("1-3 6-34 60-62", "19-21 33-50 57-70"),
  chest: excerpt("8-19 27-37 46-57", "0-27"),
  hearth: smallHearth,
  stairs: steps,
  pine: excerpt("32-64", "21-25 29-33 38-43 48-53 58-63 107-113"),
  fern: joining("1-32", "40-60"),
  shrine: excerpt("10-16 22-42 48-54", "16-29 36-48 84-91"),
  pillar: excerpt("0-32", "33-46 55-61 78-90"),
  rubble: smaller(4, 17, 60, 46),
};
