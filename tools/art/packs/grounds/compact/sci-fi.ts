/*
 * Gives the science fiction pack its one-cell pictures, mainly as ranges kept from larger
 * pictures. Ranges used by several objects are constants, and the table is reached through
 * `COMPACT_OF_PACK`.
 */
import { type CompactLooks, excerpt, joining, smaller } from "./excerpt";
import { onLegs, steps } from "./things";

/**
 * Shared by four doors, so a change here shows on them all. `sealed-door` has its own ranges.
 */
const DOORWAY = excerpt("12-27 35-52", "37-54 79-94");
const CONSOLE = excerpt("30-44 48-66", "2-5 9-20 24-33 42-46 52-57");
const CRATE = excerpt("5-13 23-39 47-55", "13-17 25-33 35-50 55-59");

/**
 * `dock-sign` keeps 16 rows above legs of 8 pixels, so the board starts at 30 - 8 - 16 = 6. Its
 * legs are steel instead of the object's own color.
 */
export const SCI_FI_COMPACT: CompactLooks = {
  crate: CRATE,
  strut: excerpt("0-32", "2-12 20-32 81-91"),
  console: CONSOLE,
  hatch: DOORWAY,
  bunk: excerpt("6-22 42-58", "31-43 48-60 82-90"),
  locker: excerpt("5-32 55-59", "9-13 22-31 37-44 49-57 86-90"),
  "mess-table": excerpt("5-8 10-34 86-91", "14-17 20-34 40-50 54-59"),
  planter: excerpt("7-23 45-61", "22-40 46-60"),
  "hab-door": DOORWAY,
  notice: excerpt("7-21 30-36 49-61", "6-26 37-42 53-59"),
  bench: joining("29-61", "10-33 49-58"),
  rack: joining("2-4 6-34 59-61", "8-10 21-36 38-53"),
  tank: excerpt("7-16 24-38 46-55", "6-15 36-48 79-90"),
  core: excerpt("6-16 28-40 51-61", "2-12 44-57 82-91"),
  "lab-door": DOORWAY,
  "lab-crate": CRATE,
  pallet: excerpt("3-30 58-61", "27-59"),
  crane: excerpt("8-16 18-34 41-49", "51-72 80-91"),
  "blast-door": DOORWAY,
  "dock-stairs": steps,
  "dock-sign": onLegs("4-20 43-59", "8-16 36-44", 8, "steel"),
  "dead-console": CONSOLE,
  "fallen-strut": excerpt("58-90", "18-50"),
  "sealed-door": excerpt("16-48", "52-84"),
  debris: smaller(8, 14, 50, 48),
  "derelict-crate": excerpt("6-12 14-33 48-55", "13-17 30-58"),
};
