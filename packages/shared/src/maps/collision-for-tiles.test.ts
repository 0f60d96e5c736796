/*
 * Checks how a map's collision follows changes of its tiles. A table of cases replaces the tiles
 * of one cell on a small map and compares the collision, with mapOf building both the old and the
 * new map from tile names. Further tests delete whole layers, look at the recorded range of
 * changes and enlarge a map, where new and old cells meet at an edge.
 */
import { expect, it } from "vitest";
import type { GameMap } from "../model/maps";
import { type CollisionKind, TilesetSchema } from "../model/tilesets";
import { updateCollisionForTiles } from "./collision-for-tiles";
import { differingRange } from "./copied-cells";
import { createMap } from "./create-map";
import { addMapLayer, removeMapLayer } from "./layers";
import { type ResizeAnchor, resizeMapOnGround } from "./resize-map";

/**
 * The numbered names form groups. Both roses are passable, but "oak 2" is blocked, so the cases
 * below expect "oak 1" to count as part of something solid although it is passable itself.
 */
const TILES = {
  grass: "passable",
  dirt: "passable",
  water: "water",
  "water 2": "water",
  bridge: "bridge",
  wall: "blocked",
  "wall 2": "blocked",
  fence: "low-obstacle",
  door: "door",
  flower: "passable",
  "rose 1": "passable",
  "rose 2": "passable",
  "oak 1": "passable",
  "oak 2": "blocked",
  mud: "slow",
  thorns: "hazard",
  ladder: "ladder",
} satisfies Record<string, CollisionKind>;
type TileName = keyof typeof TILES;
/**
 * A tile's id is its position in this list, so grass is 0, dirt is 1 and water is 2. Reordering
 * TILES changes the ids, and the literal 0 used as ground further down relies on grass being
 * first.
 */
const names = Object.keys(TILES) as TileName[];
const tileset = TilesetSchema.parse({
  schemaVersion: 1,
  id: "tileset-test",
  name: "Test",
  tileWidth: 16,
  tileHeight: 16,
  tiles: names.map((name, id) => ({ id, name, color: "#000000", collisionKind: TILES[name] })),
});

/** The tiles of one cell on the ground, details and foreground layers. */
type Stack = [ground?: TileName, details?: TileName, foreground?: TileName];

/**
 * The added roofs layer takes the third name of a stack, as a layer's depth selects its name.
 */
function mapOf(stack: Stack, blocked: boolean): GameMap {
  const map = addMapLayer(createMap("Test", 4, 4), { id: "roofs", name: "Roofs", role: "foreground" });
  const layers = map.layers.map((layer, depth) => {
    const name = stack[depth];
    // Cell 5 is at x 1 and y 1, because 1 * 4 + 1 = 5. A name left out writes -1, the empty tile.
    return { ...layer, data: layer.data.with(5, name ? names.indexOf(name) : -1) };
  });
  return { ...map, layers, collision: map.collision.with(5, blocked) };
}

const OPEN = false;
const CLOSED = true;

// A row holds the tiles and collision before, then the tiles and the expected collision after.
// Where the first pair disagrees, as with a wall that is OPEN, the collision was set by hand.
it.each<[string, Stack, boolean, Stack, boolean]>([
  ["a wall blocks its cell", ["grass"], OPEN, ["grass", "wall"], CLOSED],
  ["water blocks its cell", ["grass"], OPEN, ["water"], CLOSED],
  ["a fence blocks its cell", ["grass"], OPEN, ["grass", "fence"], CLOSED],
  ["slow ground doesn't block", ["grass"], OPEN, ["mud"], OPEN],
  ["hazards don't block", ["grass"], OPEN, ["grass", "thorns"], OPEN],
  ["a ladder in place of a wall opens the cell", ["wall"], CLOSED, ["ladder"], OPEN],
  ["deleting a wall opens its cell", ["grass", "wall"], CLOSED, ["grass"], OPEN],
  ["deleting a wall over water doesn't open the cell", ["water", "wall"], CLOSED, ["water"], CLOSED],
  ["a bridge opens water", ["water"], CLOSED, ["water", "bridge"], OPEN],
  ["deleting a bridge blocks the water again", ["water", "bridge"], OPEN, ["water"], CLOSED],
  ["a wall in place of a bridge blocks the cell", ["water", "bridge"], OPEN, ["water", "wall"], CLOSED],
  ["foreground tiles never block", ["grass"], OPEN, ["grass", undefined, "wall"], OPEN],
  ["a cell blocked by hand stays blocked on new ground", ["grass"], CLOSED, ["dirt"], CLOSED],
  ["a cell blocked by hand stays blocked under a flower", ["grass"], CLOSED, ["grass", "flower"], CLOSED],
  ["a wall opened by hand stays open if another wall tile replaces it", ["wall"], OPEN, ["wall 2"], OPEN],
  ["a wall opened by hand stays open on new ground", ["grass", "wall"], OPEN, ["dirt", "wall"], OPEN],
  ["a wall in place of an open door blocks the cell", ["grass", "door"], OPEN, ["grass", "wall"], CLOSED],
  [
    "a cell blocked by hand stays blocked under another flower",
    ["grass", "flower"],
    CLOSED,
    ["grass", "rose 1"],
    CLOSED,
  ],
  [
    "a cell blocked by hand stays blocked without its flowers",
    ["grass", "rose 1", "rose 2"],
    CLOSED,
    ["grass"],
    CLOSED,
  ],
  ["deleting an open part of a tree opens a blocked cell", ["grass", "oak 1"], CLOSED, ["grass"], OPEN],
  [
    "a flower in place of an open part of a tree opens a blocked cell",
    ["grass", "oak 1"],
    CLOSED,
    ["grass", "flower"],
    OPEN,
  ],
  ["deleting a foreground roof opens a blocked cell", ["grass", undefined, "wall"], CLOSED, ["grass"], OPEN],
  [
    "deleting a part of a tree below another tree opens a blocked cell",
    ["grass", "oak 1", "oak 1"],
    CLOSED,
    ["grass", undefined, "oak 1"],
    OPEN,
  ],
  ["adding a treetop doesn't open a blocked cell", ["grass"], CLOSED, ["grass", undefined, "oak 1"], CLOSED],
  ["the first ground of an empty cell opens it", [], CLOSED, ["grass"], OPEN],
  ["the first tile of an empty cell opens it on a higher layer, too", [], CLOSED, [undefined, "grass"], OPEN],
  ["a wall on an empty cell doesn't open it", [], CLOSED, ["wall"], CLOSED],
  ["a treetop on an empty cell doesn't open it", [], CLOSED, [undefined, undefined, "oak 1"], CLOSED],
  ["deleting the ground doesn't change the collision", ["grass"], CLOSED, [], CLOSED],
  [
    "deleting a treetop doesn't open the fence below it",
    ["grass", "fence", "oak 1"],
    CLOSED,
    ["grass", "fence"],
    CLOSED,
  ],
])("%s", (_, stack, blocked, changed, expected) => {
  const before = mapOf(stack, blocked);
  // Both maps get the same collision, because painting alone changes just the tiles. A difference
  // in the result therefore comes from the update.
  const marked = updateCollisionForTiles(before, mapOf(changed, blocked), tileset);
  // Comparing the whole list also shows that the other 15 cells keep the collision of a new map.
  expect(marked.collision).toEqual(createMap("Test", 4, 4).collision.with(5, expected));
  // The old map must keep its value, since the marks are written to a copy of its list.
  expect(before.collision[5]).toBe(blocked);
});

it("unblocks the cells of a deleted layer, except empty ones, and copies the collision only if it changes", () => {
  const before = mapOf(["grass", "wall"], CLOSED);
  // The deleted layer is missing from the new map, so its tiles are compared with an empty list
  // over all 16 cells. In cell 5 the wall gives way to nothing and just the grass is left, which
  // opens the cell.
  const after = removeMapLayer(before, "layer-details");
  expect(updateCollisionForTiles(before, after, tileset).collision[5]).toBe(OPEN);
  // Here cell 5 has no tile before or after the deletion, so it is skipped and stays blocked.
  const empty = mapOf([], CLOSED);
  expect(updateCollisionForTiles(empty, removeMapLayer(empty, "layer-details"), tileset).collision[5]).toBe(
    CLOSED,
  );
  // One wall tile replaces another, so the cell stays closed and no mark changes. The check with
  // toBe demands the very same map object, which shows that nothing was copied.
  const repainted = mapOf(["dirt", "wall 2"], CLOSED);
  expect(updateCollisionForTiles(before, repainted, tileset)).toBe(repainted);
});

it("records the range in which collision can differ from before", () => {
  const before = mapOf(["grass", "wall"], CLOSED);
  const { collision } = updateCollisionForTiles(before, removeMapLayer(before, "layer-details"), tileset);
  // The end is exclusive. The range starts out as 16 to 0, and writing cell 5 turns it into
  // min(16, 5) = 5 and max(0, 6) = 6.
  expect(differingRange(before.collision, collision)).toEqual({ start: 5, end: 6 });
});

it("opens the new part of an enlarged map and its old edge, except for walls", () => {
  const shore = mapOf(["grass", "wall"], CLOSED);
  // Blocks every cell except 6, which is at x 2 and y 1, just right of the wall.
  const map = { ...shore, collision: shore.collision.map((_, cell) => cell !== 6) };
  const water = [names.indexOf("water")];
  // Returns the collision as one string per row, with 1 for a blocked cell, so that the expected
  // values read like a picture of the map.
  const rowsAfter = (
    width: number,
    height: number,
    anchor: ResizeAnchor,
    ground?: number[],
    from: GameMap = map,
  ) =>
    resizeMapOnGround(from, width, height, anchor, tileset, ground)
      .collision.map(Number)
      .join("")
      .match(new RegExp(`.{${width}}`, "g"));
  // The old map lies at the bottom right, so the new top row and left column are water and
  // blocked. The old top row and left column open towards them, while the old cell 6 is now at x 3
  // and y 2.
  expect(rowsAfter(5, 5, "bottom-right", water)).toEqual(["11111", "10000", "10101", "10111", "10111"]);
  // The new cells are to the right and below, so the old right column and bottom row open. The
  // wall at x 1 and y 1 stays blocked.
  expect(rowsAfter(5, 5, "top-left")).toEqual(["11100", "11000", "11100", "00000", "00000"]);
  // Without a new row, the bottom row is no longer an edge to open: just its last old cell opens,
  // as part of the right column.
  expect(rowsAfter(5, 4, "top-left")).toEqual(["11100", "11000", "11100", "11100"]);
  // The author has blocked the dirt by hand: it is open nowhere.
  const [ground, ...above] = map.layers;
  // Cells 3 and 7 are the upper two cells of the old right column. They stay blocked in the
  // result, while the two grass cells below them open.
  const data = ground!.data.with(3, names.indexOf("dirt")).with(7, names.indexOf("dirt"));
  const hedged = { ...map, layers: [{ ...ground!, data }, ...above] };
  expect(rowsAfter(5, 4, "top-left", [0], hedged)).toEqual(["11110", "11010", "11100", "11100"]);
});
