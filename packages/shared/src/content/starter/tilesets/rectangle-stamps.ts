/*
 * Builds map stamps from a size, an inner tile and a border tile. One pass over the area fills the
 * drawn cells and the blocking cells together, so the two lists agree on where the border is. A
 * fixed table of sizes and tile ids then yields the plain stamps, which the starter stamps fall
 * back to when the list of drawn designs is empty.
 */
import { isAtEdge } from "../../../maps/cells";
import type { MapStamp } from "../../../model/map-stamps";

/** A floor with a border that blocks, except for an entrance in the middle of the bottom row. */
export function rectangleStamp(
  id: string,
  name: string,
  category: string,
  tilesetId: string,
  width: number,
  height: number,
  groundTile: number,
  borderTile: number,
  tags: readonly string[],
): MapStamp {
  // The record exists before its cells do, because isAtEdge takes the stamp itself. The tags are
  // copied, so the caller's list is not shared.
  const stamp: MapStamp = {
    id,
    name,
    category,
    tilesetId,
    width,
    height,
    cells: [],
    collisionCells: [],
    events: [],
    tags: [...tags],
  };
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) {
      const border = isAtEdge(stamp, { x, y });
      // Rounding down puts the entrance at x = 3 for a width of 7, and at x = 5 for a width of 10,
      // just right of the centre.
      const entrance = y === height - 1 && x === Math.floor(width / 2);
      // Each position gets one cell, so a border tile has no ground tile under it in the stamp.
      stamp.cells.push(
        border
          ? { x, y, layer: "details", tileId: borderTile }
          : { x, y, layer: "ground", tileId: groundTile },
      );
      // The entrance keeps its border picture and loses only its collision: a 7 × 6 stamp has 22
      // border cells, of which 21 block.
      if (border && !entrance) stamp.collisionCells.push({ x, y });
    }
  }
  return stamp;
}

/** Simple stamps for the tilesets of 64 tiles, used if there are no drawn stamps. */
export const createRectangleStamps = (): MapStamp[] => [
  rectangleStamp("stamp-small-house", "Small Village House", "Village", "tileset-village", 7, 6, 0, 9, [
    "house",
    "building",
  ]),
  rectangleStamp("stamp-large-house", "Large Village House", "Village", "tileset-village", 10, 7, 0, 10, [
    "house",
    "building",
  ]),
  rectangleStamp("stamp-shop", "Shop Exterior", "Village", "tileset-village", 8, 6, 0, 11, [
    "shop",
    "building",
  ]),
  rectangleStamp("stamp-forest-clearing", "Forest Clearing", "Forest", "tileset-forest", 9, 7, 2, 32, [
    "forest",
    "clearing",
  ]),
  rectangleStamp("stamp-grave-plot", "Grave Plot", "Graveyard", "tileset-graveyard", 5, 4, 0, 32, [
    "graveyard",
    "grave",
  ]),
  rectangleStamp("stamp-ruined-house", "Ruined House", "Ruins", "tileset-ruins", 8, 6, 1, 32, [
    "ruins",
    "building",
  ]),
  rectangleStamp("stamp-dungeon-room", "Catacomb Room", "Dungeon", "tileset-dungeon", 9, 7, 0, 32, [
    "dungeon",
    "room",
  ]),
  rectangleStamp("stamp-boss-entrance", "Boss Entrance", "Dungeon", "tileset-dungeon", 7, 5, 2, 34, [
    "dungeon",
    "boss",
  ]),
  rectangleStamp(
    "stamp-commune-square",
    "Commune Meeting Square",
    "Solidarity",
    "tileset-solidarity-props",
    7,
    5,
    0,
    1,
    ["themed-solidarity", "meeting", "commune"],
  ),
  rectangleStamp(
    "stamp-mutual-aid-station",
    "Mutual-aid Station",
    "Solidarity",
    "tileset-solidarity-props",
    6,
    4,
    0,
    18,
    ["themed-solidarity", "aid", "supplies"],
  ),
  rectangleStamp(
    "stamp-defense-barricade",
    "Community Defense Barricade",
    "Solidarity",
    "tileset-solidarity-props",
    7,
    3,
    0,
    27,
    ["themed-solidarity", "militia", "defense"],
  ),
];
