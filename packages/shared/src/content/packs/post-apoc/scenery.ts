/*
 * Describes the objects that can stand on this pack's maps, and what they show on each tileset.
 * The list gives each piece an id, a name, a shape and a size in cells, width first; options set
 * what blocks or hurts. A second table, keyed by tileset id, then renames some of those ids and
 * may cut out the part that authors can place. An object thus keeps one id everywhere, while its
 * look can differ by tileset.
 */
import type { SceneryNames, SceneryObject } from "../scenery-specs";
import { sceneryPieces } from "../writing/scenery-pieces";

/**
 * Rows in `walls` are separated by spaces and have one character per cell, so they have to fit the
 * size. The 2 by 2 boulder has `.# ##`, which leaves its top left cell free, and the 4 by 3 stall
 * has three rows of four.
 */
const piece = sceneryPieces("post-apoc");

/** The pack's scenery, in the same order as in the shipped sheets. */
export const POST_APOC_SCENERY: readonly SceneryObject[] = [
  piece("wreck", "Vehicle Wreck", "crate", [4, 3]),
  piece("dead-tree", "Dead Tree", "tree", [3, 4]),
  piece("boulder", "Boulder", "rock", [2, 2], { walls: ".# ##" }),
  piece("barricade", "Barricade", "fence", [3, 2], { walls: "### ###" }),
  piece("marker", "Road Marker", "sign", [2, 2]),
  piece("waste-drum", "Rusted Drum", "barrel", [1, 2]),
  piece("water-butt", "Water Butt", "barrel", [2, 2]),
  piece("cook-fire", "Cook Fire", "brazier", [2, 2]),
  piece("stall", "Trade Stall", "table", [4, 3], { walls: "#### #### ####" }),
  piece("sandbags", "Sandbags", "rubble-pile", [2, 2]),
  piece("watchpost", "Watch Post", "pillar", [3, 4]),
  piece("notice", "Notice Board", "sign", [2, 2]),
  piece("commons-gate", "Commons Gate", "door", [2, 3], { collisionKind: "door" }),
  piece("bunk", "Cot", "bed", [2, 3]),
  piece("stove", "Stove", "brazier", [2, 3]),
  piece("salvage-shelf", "Salvage Shelf", "shelf", [2, 3]),
  piece("long-table", "Long Table", "table", [3, 2], { walls: "### ###" }),
  piece("supply-crate", "Supply Crate", "crate", [2, 2]),
  piece("shelter-door", "Shelter Door", "door", [2, 3], { collisionKind: "door" }),
  piece("rubble", "Rubble", "rubble-pile", [2, 2]),
  piece("burnt-car", "Burnt Car", "crate", [4, 3]),
  piece("column", "Broken Column", "pillar", [1, 3]),
  piece("signpost", "Old Signpost", "sign", [2, 2]),
  piece("grave", "Marked Grave", "grave", [1, 2]),
  piece("ruin-door", "Sagging Door", "door", [2, 3], { collisionKind: "door" }),
  piece("rebar", "Rebar", "spikes", [1, 1], { collision: false, collisionKind: "hazard", damage: 4 }),
  piece("fungus", "Fungus Bloom", "bush", [2, 2]),
  piece("cage", "Rusted Cage", "crate", [2, 2]),
  piece("stalagmite", "Stalagmite", "rock", [2, 2], { walls: "#. ##" }),
  piece("sump", "Sump Pipe", "pillar", [2, 3]),
  piece("hung-lantern", "Hung Lantern", "brazier", [1, 2]),
  piece("grate-door", "Grate Door", "door", [2, 3], { collisionKind: "door" }),
];

/**
 * Without the annotation, TypeScript would infer the pairs as `string[]`, which doesn't fit the
 * two-element tuple in `SceneryNames`.
 */
const COMMONS_NAMES: SceneryNames[string] = {
  barricade: ["Washing Line", "^^^ ..."],
  bunk: ["Barter Blanket", "__ __ .."],
  marker: ["Hopscotch", "__ .."],
};

/** Remains of camps, in both the Underworks and the old town. */
const CAMP_NAMES: SceneryNames[string] = {
  bunk: ["Bedroll", "__ __ .."],
  "cook-fire": ["Cold Campfire", "__ .."],
  "supply-crate": ["Last Supplies", "__ .."],
  sandbags: ["Broken Barricade", "__ .."],
};

/**
 * `column` is a plain string, so it changes only what the piece is seen as, not the part that
 * authors can place.
 */
const SHELTER_NAMES = { ...COMMONS_NAMES, column: "Second Door Leaf" };

/** Names for scenery that looks different on some tilesets, and optionally the part that authors can place there. */
export const POST_APOC_SCENERY_NAMES: SceneryNames = {
  "tileset-post-apoc-commons": { ...COMMONS_NAMES, sump: ["Open Hatch", "__ __ .."] },
  "tileset-post-apoc-shelter": SHELTER_NAMES,
  "tileset-post-apoc-ruins": {
    ...CAMP_NAMES,
    marker: ["Faded Crossing", "__ .."],
    sump: ["Underpass Stair", "__ __ .."],
    "ruin-door": "Nailed-up Door",
  },
  "tileset-post-apoc-deep": {
    ...CAMP_NAMES,
    "burnt-car": ["Canvas Shelter", "^^^^ ^^^^ ...."],
    wreck: ["Plank Bridge", "==== ==== ...."],
    "dead-tree": "Giant Mushroom",
  },
};
