import { expect, it } from "vitest";
import type { GameMap } from "../model/maps";
import { type CollisionKind, TilesetSchema } from "../model/tilesets";
import { createMap } from "./create-map";
import { addMapLayer, removeMapLayer } from "./layers";
import { markChangedCells } from "./mark-changed-cells";
import { resizeMapAnchored, resizeMapOnGround } from "./resize-map";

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
  "oak 1": "passable",
  "oak 2": "passable",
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

/** What lies on the ground, the details and the foreground of one cell, from below. */
type Stack = [ground?: TileName, details?: TileName, foreground?: TileName];

function mapOf(stack: Stack, blocked: boolean): GameMap {
  const map = addMapLayer(createMap("Test", 4, 4), { id: "roofs", name: "Roofs", role: "foreground" });
  const layers = map.layers.map((layer, depth) => {
    const name = stack[depth];
    return { ...layer, data: layer.data.with(5, name ? names.indexOf(name) : -1) };
  });
  return { ...map, layers, collision: map.collision.with(5, blocked) };
}

const OPEN = false;
const CLOSED = true;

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
  ["a stamped tree takes its mark along", ["grass", "oak 1"], CLOSED, ["grass"], OPEN],
  ["also when a flower takes its place", ["grass", "oak 1"], CLOSED, ["grass", "flower"], OPEN],
  ["not while some of it is left", ["grass", "oak 1", "oak 2"], CLOSED, ["grass", "oak 1"], CLOSED],
  ["the upper part of a stamped house does too", ["grass", undefined, "wall"], CLOSED, ["grass"], OPEN],
  [
    "a treetop leaves the closed edge of the map below it",
    ["grass", undefined, "oak 1"],
    CLOSED,
    ["grass"],
    CLOSED,
  ],
])("%s", (_, stack, blocked, changed, expected) => {
  const before = mapOf(stack, blocked);
  const marked = markChangedCells(before, mapOf(changed, blocked), tileset);
  expect(marked.collision).toEqual(createMap("Test", 4, 4).collision.with(5, expected));
  expect(before.collision[5]).toBe(blocked);
});

it("frees the cells of a layer that goes, and copies no marks for nothing", () => {
  const before = mapOf(["grass", "wall"], CLOSED);
  const after = removeMapLayer(before, "layer-details");
  expect(markChangedCells(before, after, tileset).collision[5]).toBe(OPEN);
  const repainted = mapOf(["dirt", "wall 2"], CLOSED);
  expect(markChangedCells(before, repainted, tileset)).toBe(repainted);
});

it("closes the cells that a sea gets on a larger map", () => {
  const sea = [names.indexOf("water")];
  const map = mapOf(["grass"], OPEN);
  const larger = resizeMapAnchored(map, 5, 4);
  const marked = markChangedCells(larger, resizeMapOnGround(map, 5, 4, "top-left", sea), tileset);
  expect(marked.collision.flatMap((isClosed, index) => (isClosed ? [index] : []))).toEqual([4, 9, 14, 19]);
});
