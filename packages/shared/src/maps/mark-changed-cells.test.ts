/*
 * Checks how collision marks follow a change of tiles, on 4 by 4 maps where cell 5 is the only one
 * given tiles. Each row of the table builds a map before and after the change and compares the
 * whole collision list, so a write to a wrong cell fails too. The later tests cover a deleted
 * layer, the recorded range of changes and an enlarged map. Names, tileset and map builder depend
 * on one order: a name's position in the tile table is its tile id.
 */
import { expect, it } from "vitest";
import type { GameMap } from "../model/maps";
import { type CollisionKind, TilesetSchema } from "../model/tilesets";
import { differingRange } from "./copied-cells";
import { createMap } from "./create-map";
import { addMapLayer, removeMapLayer } from "./layers";
import { markChangedCells } from "./mark-changed-cells";
import { type ResizeAnchor, resizeMapOnGround } from "./resize-map";

/**
 * The cases need "oak 1" to behave unlike "flower" and "rose 1", though all three are passable:
 * its mark goes when it goes. What sets it apart here is "oak 2", which shares its base name and
 * is blocked, while both roses are passable.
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

function mapOf(stack: Stack, blocked: boolean): GameMap {
  // Stacks are matched to layers by position, so the added layer must come third for a foreground
  // tile to land on it.
  const map = addMapLayer(createMap("Test", 4, 4), { id: "roofs", name: "Roofs", role: "foreground" });
  const layers = map.layers.map((layer, depth) => {
    const name = stack[depth];
    // Cell 5 is column 1, row 1. The check is on the name, not the id, because grass has id 0.
    return { ...layer, data: layer.data.with(5, name ? names.indexOf(name) : -1) };
  });
  // The mark is set apart from the tiles, so a case can start with a mark made by hand, such as an
  // open wall.
  return { ...map, layers, collision: map.collision.with(5, blocked) };
}

const OPEN = false;
const CLOSED = true;

// Columns: title, tiles and mark before, tiles after, expected mark. In closed void, the old state
// counts as OPEN_PART. "oak 1" arriving there is therefore no change and the cell stays closed,
// while grass is a change and opens it.
it.each<[string, Stack, boolean, Stack, boolean]>([
  ["a wall closes its cell", ["grass"], OPEN, ["grass", "wall"], CLOSED],
  ["so does water", ["grass"], OPEN, ["water"], CLOSED],
  ["and a fence", ["grass"], OPEN, ["grass", "fence"], CLOSED],
  ["what slows down doesn't", ["grass"], OPEN, ["mud"], OPEN],
  ["nor what hurts", ["grass"], OPEN, ["grass", "thorns"], OPEN],
  ["a ladder leads through a wall", ["wall"], CLOSED, ["ladder"], OPEN],
  ["a wall that goes frees its cell", ["grass", "wall"], CLOSED, ["grass"], OPEN],
  ["not where there is water below", ["water", "wall"], CLOSED, ["water"], CLOSED],
  ["a bridge opens the water", ["water"], CLOSED, ["water", "bridge"], OPEN],
  ["without it the water is closed again", ["water", "bridge"], OPEN, ["water"], CLOSED],
  ["a wall on a bridge closes it", ["water", "bridge"], OPEN, ["water", "wall"], CLOSED],
  ["over people's heads nothing blocks", ["grass"], OPEN, ["grass", undefined, "wall"], OPEN],
  ["a cell closed by hand stays so on other ground", ["grass"], CLOSED, ["dirt"], CLOSED],
  ["and under a flower", ["grass"], CLOSED, ["grass", "flower"], CLOSED],
  ["a way through a wall stays open in another picture", ["wall"], OPEN, ["wall 2"], OPEN],
  ["and when the ground below changes", ["grass", "wall"], OPEN, ["dirt", "wall"], OPEN],
  ["a wall in place of a stamped door closes it", ["grass", "door"], OPEN, ["grass", "wall"], CLOSED],
  ["also when it is replaced", ["grass", "flower"], CLOSED, ["grass", "rose 1"], CLOSED],
  ["or goes", ["grass", "rose 1", "rose 2"], CLOSED, ["grass"], CLOSED],
  ["a tree takes the mark of its open parts along", ["grass", "oak 1"], CLOSED, ["grass"], OPEN],
  ["also when a flower takes its place", ["grass", "oak 1"], CLOSED, ["grass", "flower"], OPEN],
  ["so does a roof over people's heads", ["grass", undefined, "wall"], CLOSED, ["grass"], OPEN],
  ["below another tree, too", ["grass", "oak 1", "oak 1"], CLOSED, ["grass", undefined, "oak 1"], OPEN],
  ["a treetop that comes opens nothing", ["grass"], CLOSED, ["grass", undefined, "oak 1"], CLOSED],
  ["the first floor of a cell opens the void", [], CLOSED, ["grass"], OPEN],
  ["also above the lowest layer", [], CLOSED, [undefined, "grass"], OPEN],
  ["a wall in the void stays closed", [], CLOSED, ["wall"], CLOSED],
  ["a treetop over the void opens nothing", [], CLOSED, [undefined, undefined, "oak 1"], CLOSED],
  ["void that ground leaves behind is as before", ["grass"], CLOSED, [], CLOSED],
  ["nor one that goes what stands below it", ["grass", "fence", "oak 1"], CLOSED, ["grass", "fence"], CLOSED],
])("%s", (_, stack, blocked, changed, expected) => {
  const before = mapOf(stack, blocked);
  // The changed map starts with the old mark, because painting tiles alone doesn't touch
  // collision.
  const marked = markChangedCells(before, mapOf(changed, blocked), tileset);
  expect(marked.collision).toEqual(createMap("Test", 4, 4).collision.with(5, expected));
  expect(before.collision[5]).toBe(blocked);
});

it("unblocks the cells of a deleted layer, except empty ones, and copies the collision only if it changes", () => {
  const before = mapOf(["grass", "wall"], CLOSED);
  // The layer is missing afterwards, so all its old cells are compared with empty ones. Cells that
  // were already empty are skipped and keep their marks.
  const after = removeMapLayer(before, "layer-details");
  expect(markChangedCells(before, after, tileset).collision[5]).toBe(OPEN);
  const empty = mapOf([], CLOSED);
  expect(markChangedCells(empty, removeMapLayer(empty, "layer-details"), tileset).collision[5]).toBe(CLOSED);
  const repainted = mapOf(["dirt", "wall 2"], CLOSED);
  // One wall replaces another, so no mark changes and the very same map object must come back.
  expect(markChangedCells(before, repainted, tileset)).toBe(repainted);
});

it("records the range in which collision can differ from before", () => {
  const before = mapOf(["grass", "wall"], CLOSED);
  const { collision } = markChangedCells(before, removeMapLayer(before, "layer-details"), tileset);
  // The end is exclusive. All 16 cells of the deleted layer are visited, but the range covers just
  // the one whose mark changed.
  expect(differingRange(before.collision, collision)).toEqual({ start: 5, end: 6 });
});

it("opens the new part of an enlarged map, except where tiles are solid", () => {
  const shore = mapOf(["grass", "wall"], CLOSED);
  // Every cell starts closed, so each 0 in the results is a cell that the resize opened or added.
  const map = { ...shore, collision: shore.collision.map(() => CLOSED) };
  const water = [names.indexOf("water")];
  const rowsOf = ({ collision, width }: GameMap) =>
    collision
      .map(Number)
      .join("")
      .match(new RegExp(`.{${width}}`, "g"));
  const rowsAfter = (width: number, height: number, anchor: ResizeAnchor, ground?: number[]) =>
    rowsOf(resizeMapOnGround(map, width, height, anchor, tileset, ground));
  // The old map moves by one column and one row. New water closes the first row and column, the
  // old edge beside them opens, and the wall, now at column 2, row 2, stays closed.
  expect(rowsAfter(5, 5, "bottom-right", water)).toEqual(["11111", "10000", "10111", "10111", "10111"]);
  expect(rowsAfter(5, 5, "top-left")).toEqual(["11100", "11100", "11100", "00000", "00000"]);
  // Without a new row below, the old bottom row opens only in its last column.
  expect(rowsAfter(5, 4, "top-left")).toEqual(["11100", "11100", "11100", "11100"]);
});
