/*
 * Draws pieces of street as stamps on the shared `STREET` legend. Where a room needs a symbol to
 * behave differently, it spreads the shared cell into a new object, so the other rooms and the
 * high street map keep theirs unchanged. The list at the end goes to the pack, and the high street
 * takes its shop frontage from it.
 */
import { packRooms } from "../../writing/pack-rooms";
import { cell, STREET } from "../legends";
import { AWNING, cashMachine, notice } from "../things";

const room = packRooms("modern", "street", "Street");

/** No side walls, so that several shops in a row make a street. */
const SHOP_FRONTAGE = room(
  "shop-frontage",
  "Shop Frontage",
  ["street", "shops", "frontage"],
  `
  #www#+#www#+#
  ..B.....B....
  .............
  `,
  {
    ...STREET,
    "#": { ...STREET["#"], continuesOutside: true },
    ".": { ...STREET["."], continuesOutside: true },
    B: cell("pavement", AWNING),
  },
);

/**
 * The `,` cells run down the right side and along the bottom, so the pavement is bordered on two
 * sides. The last two rows, `,` and then `-`, follow the same order as on the high street map.
 */
const STREET_CORNER = room(
  "street-corner",
  "Street Corner",
  ["street", "corner", "junction"],
  `
  #www#ww#,,
  #.......,,
  #.n..e..,,
  #.......,,
  #.i..p.g,,
  ,,,,,,,,,,
  ----------
  `,
  STREET,
);

/**
 * The bottom edge is drawn like that of the street corner, a `,` row and then a `-` row, so the
 * two can stand side by side along a road.
 */
const BUS_STOP = room(
  "bus-stop",
  "Bus Stop",
  ["street", "transit", "wait"],
  `
  #wLwLwLw#
  #.......#
  #.ee.ee.#
  #.......#
  #g..p..i#
  ,,,,,,,,,
  ---------
  `,
  STREET,
);

/**
 * Unlike the other pieces of street, this one is walled on all four sides and entered through a
 * `+` in the bottom wall. `C` and `N` hold their own text, so they are added to the legend here.
 */
const CASH_POINT = room(
  "cash-point",
  "Cash Point",
  ["street", "services", "money"],
  `
  ###wLw###
  #.C...N.#
  #.......#
  #n.....n#
  #.......#
  #i.....e#
  ####+####
  `,
  {
    ...STREET,
    C: cell("pavement", cashMachine("OUT OF ORDER. Underneath, in biro: out of plumb, more like.")),
    N: cell(
      "pavement",
      notice("WANTED: beer mats, any thickness. Bring them to the café. Bring them all to the café."),
    ),
  },
);

export const STREET_ROOMS = [SHOP_FRONTAGE, STREET_CORNER, BUS_STOP, CASH_POINT];
