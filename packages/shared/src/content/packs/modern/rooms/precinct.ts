/*
 * Draws the shops and back rooms of the precinct as stamps. The rooms share the `PRECINCT` legend
 * and add containers, notices or a person where they need their own words. `packRooms` makes the
 * rooms, while `packThings` is needed only for the shopkeeper, and the list at the end passes them
 * all to the pack.
 */
import { packRooms } from "../../writing/pack-rooms";
import { packThings } from "../../writing/pack-things";
import { cell, PRECINCT } from "../legends";
import { crate, holdall, locker, notice, SHELVING, SHUTTER } from "../things";

const room = packRooms("modern", "precinct", "Precinct");
const { person } = packThings("modern");

/**
 * The shopkeeper uses the same figure as the one on the high street but has another id,
 * "shop-keeper" instead of "street-shopkeeper", so the two stay separate people.
 */
const CORNER_SHOP = room(
  "corner-shop",
  "Corner Shop",
  ["precinct", "shop", "grocery"],
  `
  ###L####
  #zzaa.K#
  #......#
  #.aa..S#
  #.aa.tt#
  #q....y#
  ####+###
  `,
  {
    ...PRECINCT,
    K: cell(
      "tile-floor",
      crate("Prunes. Nobody ever looks under the prunes, so that's where the float is: £25."),
    ),
    S: cell(
      "tile-floor",
      person(
        "shop-keeper",
        "Shopkeeper",
        "shopkeeper",
        "I don't stack the tins any more. I put them down by the door, and they go to their shelf by themselves.",
      ),
    ),
  },
);

/**
 * The `=` strips cross in row 4, which runs from door to door, and the upright one covers columns
 * 4 to 6 above the bottom door at column 5. Resizing the hall means moving the strips and the
 * doors together. The capital `G` is a notice with its own text and leaves the shared `g`, used in
 * the same row, as it was.
 */
const PRECINCT_HALL = room(
  "precinct-hall",
  "Precinct Hall",
  ["precinct", "hall", "concourse"],
  `
  ##L#####L##
  #G..===..g#
  #.o.===.o.#
  #...===...#
  +=========+
  #.o.===.o.#
  #q..===..y#
  #####+#####
  `,
  {
    ...PRECINCT,
    G: cell(
      "tile-floor",
      notice("PLEASE HOLD ON TO YOUR TROLLEY. If it gets away, don't run. You'll find it at the bottom."),
    ),
  },
);

/**
 * This is the one room here without a `+`. The shutter takes the doorway's place at column 4 of
 * the bottom wall, on an entrance mat that carries on the `mmm` row above it.
 */
const SHUTTERED_UNIT = room(
  "shuttered-unit",
  "Shuttered Unit",
  ["precinct", "closed", "empty"],
  `
  ####L####
  #aa...aa#
  #.......#
  #K.....y#
  #..mmm..#
  ##wwSww##
  `,
  {
    ...PRECINCT,
    S: cell("entrance-mat", SHUTTER),
    K: cell("tile-floor", holdall("One sign, EVERYTHING MUST GO. One till drawer, from which £18 hasn't.")),
  },
);

/**
 * `R` puts shelving at both ends of the top row, and the shared `a` fills the space between. The
 * row below is left free, so the shelves can be reached from the front.
 */
const STOCKROOM = room(
  "stockroom",
  "Stockroom",
  ["precinct", "storage", "back"],
  `
  ####L####
  #RaaaaaR#
  #.......#
  #.aa.aa.#
  #.......#
  #V....zz#
  ####+####
  `,
  {
    ...PRECINCT,
    R: cell("tile-floor", SHELVING),
    V: cell("tile-floor", locker("A leaving card that everybody signed, and the £11 that everybody gave.")),
  },
);

export const PRECINCT_ROOMS = [CORNER_SHOP, PRECINCT_HALL, SHUTTERED_UNIT, STOCKROOM];
