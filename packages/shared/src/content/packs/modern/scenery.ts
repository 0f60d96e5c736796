/*
 * Describes the scenery pieces that can be placed in this pack's maps, and what some of them are
 * called on particular tilesets. The first list gives each piece its key, default name, kind, size
 * and collision, and the second is keyed by tileset and then by piece key. A scene always uses the
 * piece key, whatever the picture shows: `bed` in the car park is a parked car, and `server-rack`
 * there is a line between parking bays. A renamed key must therefore be changed in both lists and
 * in `scenes.ts`.
 */
import type { SceneryNames, SceneryObject } from "../scenery-specs";
import { sceneryPieces } from "../writing/scenery-pieces";

/**
 * A size is columns and then rows. A `walls` pattern has one group for each row, from the top, and
 * one character for each column. The desk is [3, 2] with `.#. .##`, so its upper row is marked
 * only in the middle, and its lower row in the middle and on the right. A new pattern has to match
 * the size in the same way. The ramp and the roadworks turn collision off, so they can lie where
 * people walk; the roadworks are a hazard with damage 3.
 */
const piece = sceneryPieces("modern");

/** The pack's scenery, in the same order as in the shipped sheets. */
export const MODERN_SCENERY: readonly SceneryObject[] = [
  piece("bench", "Bench", "table", [3, 2], { walls: "### ###" }),
  piece("bin", "Litter Bin", "barrel", [1, 2]),
  piece("lamppost", "Street Light", "pillar", [1, 3]),
  piece("planter", "Street Planter", "bush", [2, 2]),
  piece("street-sign", "Street Sign", "sign", [2, 2]),
  piece("shop-door", "Shop Door", "door", [2, 3], { collisionKind: "door" }),
  piece("roadworks", "Roadworks", "spikes", [2, 1], { collision: false, collisionKind: "hazard", damage: 3 }),
  piece("bed", "Bed", "bed", [2, 3], { walls: ".. ## ##" }),
  piece("sofa", "Sofa", "table", [3, 2], { walls: "### ###" }),
  piece("bookcase", "Bookcase", "shelf", [2, 3]),
  piece("counter", "Kitchen Counter", "table", [3, 2], { walls: "### ###" }),
  piece("fridge", "Fridge", "shelf", [2, 3]),
  piece("pot-plant", "Pot Plant", "bush", [2, 2]),
  piece("television", "Television", "sign", [2, 2]),
  piece("flat-door", "Flat Door", "door", [2, 3], { collisionKind: "door" }),
  piece("desk", "Desk", "table", [3, 2], { walls: ".#. .##" }),
  piece("office-chair", "Office Chair", "stump", [1, 2]),
  piece("filing-cabinet", "Filing Cabinet", "shelf", [2, 3]),
  piece("water-cooler", "Water Cooler", "barrel", [1, 2]),
  piece("office-plant", "Office Plant", "bush", [2, 2]),
  piece("server-rack", "Server Rack", "pillar", [1, 3]),
  piece("whiteboard", "Whiteboard", "sign", [2, 2]),
  piece("office-door", "Office Door", "door", [2, 3], { collisionKind: "door" }),
  piece("aisle", "Shelving Aisle", "shelf", [2, 3]),
  piece("till", "Checkout", "table", [3, 2], { walls: "### ###" }),
  piece("freezer", "Freezer Cabinet", "crate", [2, 2]),
  piece("produce", "Produce Stand", "bush", [2, 2]),
  piece("trolley", "Trolley", "barrel", [2, 2]),
  piece("column", "Precinct Column", "pillar", [1, 3]),
  piece("price-sign", "Price Sign", "sign", [2, 2]),
  piece("precinct-door", "Shop Door", "door", [2, 3], { collisionKind: "door" }),
  piece("chainlink", "Chain Link Fence", "fence", [3, 2], { walls: "#.# #.#" }),
  piece("dumpster", "Dumpster", "crate", [2, 2]),
  piece("oil-drum", "Oil Drum", "barrel", [1, 2]),
  piece("fly-tipping", "Fly-tipping", "rubble-pile", [2, 2]),
  piece("concrete-pillar", "Concrete Pillar", "pillar", [1, 3]),
  piece("security-light", "Security Light", "brazier", [2, 1]),
  piece("ramp", "Ramp Down", "stairs", [3, 3], { collision: false, collisionKind: "passable" }),
  piece("fire-door", "Fire Door", "door", [2, 3], { collisionKind: "door" }),
  piece("kitchen-worktop", "Kitchen Worktop", "table", [3, 2], { walls: "### ###" }),
  piece("oven", "Kitchen Oven", "crate", [2, 2]),
  piece("dining-table", "Dining Table", "table", [3, 2], { walls: "### .#." }),
  piece("wall-cupboard", "Kitchen Cupboard", "shelf", [2, 2]),
];

/**
 * Pieces whose picture is different on some tilesets: their name there, and optionally the part that authors can
 * place.
 */
export const MODERN_SCENERY_NAMES: SceneryNames = {
  "tileset-modern-street": {
    "shop-door": "Bakery",
    "flat-door": "Terraced House",
    "office-door": "Office Block",
    "precinct-door": "Precinct Entrance",
    "fire-door": "Closed Shop",
    whiteboard: "Hotel",
    bookcase: "Bookshop",
    fridge: "Cafe",
    "filing-cabinet": "Bank",
    aisle: "Chemist",
    television: "Cinema",
    "server-rack": "Repair Shop",
    "office-plant": "Street Tree",
  },
  "tileset-modern-flat": {
    lamppost: "Standard Lamp",
    "street-sign": ["Side Table", ".. ##"],
    "fire-door": "Unhung Door",
  },
  "tileset-modern-precinct": {
    "shop-door": "Clothes Shop",
    "flat-door": "Toy Shop",
    "office-door": "Shoe Shop",
    "precinct-door": "Sweet Shop",
    "fire-door": "Empty Shop",
  },
  "tileset-modern-backlot": {
    bed: "Parked Car",
    sofa: "Car from the Side",
    counter: "Van",
    "server-rack": ["Parking Bay Line", "_ _ ."],
  },
};
