/*
 * Lists the objects that can be placed on the pack's maps, with their size in cells and the way
 * they affect movement. Up to the spike trap, the ids and their order match the props in the
 * tilesets module; the houses and smith's tools after it have no prop there. Fern, rubble and
 * spikes repeat the movement cost or damage of their prop, so change those numbers in both places.
 * A second table, keyed by tileset and then by piece id, gives other names to pieces that look
 * different there, such as the oak that becomes an opened floor in the crypt.
 */
import type { SceneryNames, SceneryObject } from "../scenery-specs";
import { sceneryPieces } from "../writing/scenery-pieces";

/**
 * In the calls below, the pair in brackets is width, then height. Cell patterns such as walls are
 * written as rows separated by spaces, so [2, 3] with ".. ## ##" is a bed whose top row is open
 * and whose lower two rows are solid. A pattern needs as many rows as the height and as many
 * characters per row as the width. HOUSE fits only pieces of 7 by 6.
 */
const piece = sceneryPieces("fantasy");

/** Houses have their door in the middle of the front. The doorway is drawn behind a character in it. */
const HOUSE = {
  walls: "####### ####### ####### ####### ####### ###.###",
  detailCells: [
    { x: 3, y: 4 },
    { x: 3, y: 5 },
  ],
};

/** The pack's scenery, in the same order as in the shipped sheets. */
export const FANTASY_SCENERY: readonly SceneryObject[] = [
  piece("field-rock", "Boulder", "rock", [2, 2], { walls: ".# ##" }),
  piece("field-bush", "Bush", "bush", [2, 2]),
  piece("field-tree", "Oak", "tree", [3, 4]),
  piece("field-fence", "Fence", "fence", [3, 2], { walls: "### ###" }),
  piece("field-sign", "Signpost", "sign", [2, 2]),
  piece("door", "Door", "door", [2, 3], { collisionKind: "door" }),
  piece("barrel", "Barrel", "barrel", [1, 2]),
  piece("crate", "Crate", "crate", [2, 2]),
  piece("well", "Well", "statue", [3, 3]),
  piece("stall-sign", "Shop Sign", "sign", [2, 2]),
  piece("table", "Table", "table", [3, 2], { walls: "### ###" }),
  piece("bed", "Bed", "bed", [2, 3], { walls: ".. ## ##" }),
  piece("shelf", "Shelf", "shelf", [2, 3]),
  piece("chest", "Chest", "chest", [2, 1]),
  piece("hearth", "Hearth", "brazier", [3, 3]),
  piece("stairs", "Stairs", "stairs", [3, 3], {
    collision: false,
    collisionKind: "passable",
    stamped: "_=_ _=_ _=_",
  }),
  piece("pine", "Pine", "tree", [3, 4]),
  piece("stump", "Stump", "stump", [1, 1]),
  piece("fern", "Fern", "bush", [2, 2], { collision: false, collisionKind: "passable", movementCost: 1.4 }),
  piece("boulder", "Mossy Boulder", "rock", [2, 2], { walls: "## ##" }),
  piece("shrine", "Forest Shrine", "statue", [2, 3]),
  piece("pillar", "Pillar", "pillar", [1, 3]),
  piece("brazier", "Brazier", "brazier", [1, 2]),
  piece("grave", "Gravestone", "grave", [1, 2]),
  piece("rubble", "Rubble", "rubble-pile", [2, 2], {
    collision: false,
    collisionKind: "slow",
    movementCost: 1.8,
  }),
  piece("spikes", "Spike Trap", "spikes", [1, 1], { collision: false, collisionKind: "hazard", damage: 12 }),
  piece("vale-inn", "Village Inn", "building", [7, 6], HOUSE),
  piece("vale-forge", "Village Forge", "building", [7, 6], HOUSE),
  piece("vale-cottage", "Garden Cottage", "building", [7, 6], HOUSE),
  piece("workbench", "Smith Workbench", "table", [3, 2], { walls: "### ###" }),
  piece("anvil", "Smith Anvil", "rock", [2, 2], { walls: "## ##" }),
  piece("tool-rack", "Smith Tool Rack", "shelf", [2, 3]),
];

/** Names for scenery that looks different on some tilesets, and optionally the part that authors can place there. */
export const FANTASY_SCENERY_NAMES: SceneryNames = {
  "tileset-fantasy-village": {
    hearth: ["Thatched Porch", "^^^ ^^^ #^#"],
    stairs: ["Barrow Steps", "#=# #=# #=#"],
  },
  "tileset-fantasy-crypt": { "field-tree": ["Opened Floor", "___ ___ ___ ..."] },
};
