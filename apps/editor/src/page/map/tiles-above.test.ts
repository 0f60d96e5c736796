import { createMap } from "@halvane/shared/maps/create-map";
import { newLayer } from "@halvane/shared/maps/layers";
import { TilesetSchema } from "@halvane/shared/model/tilesets";
import { expect, it } from "vitest";
import { sheetInMemory } from "./drawing/fixtures/sheet-in-memory";
import { pixel } from "./drawing/pixels";
import { TilePictures } from "./drawing/tile-pictures";
import { coverOf } from "./tiles-above";

const [WALL, FENCE, NARROW_WALL] = [0, 1, 2];
const SIZE = { width: 4, height: 4 };

const tileset = TilesetSchema.parse({
  schemaVersion: 1,
  id: "tileset-test",
  name: "Test",
  tileWidth: 4,
  tileHeight: 4,
  columns: 3,
  tiles: [
    { name: "Wall", autotileGroup: "wall", autotileMask: 255 },
    { name: "Fence", autotileGroup: "fence", autotileMask: 255 },
    { name: "Narrow Wall", autotileGroup: "wall", autotileMask: 0 },
  ].map((tile, id) => ({ ...tile, id, color: "#333333" })),
});
/** The fence and the narrow wall have a gap. */
const pixels = new Uint32Array(12 * 4).fill(pixel(9, 9, 9));
pixels[5] = 0;
pixels[11] = 0;
const pictures = new TilePictures(tileset, SIZE, sheetInMemory({ width: 12, height: 4, pixels }));

it.each([
  ["a wall", { data: [WALL] }, "Wall"],
  ["a wall narrower than the cell", { data: [NARROW_WALL] }, "Narrow Wall"],
  ["a fence with a gap", { data: [FENCE] }, undefined],
  ["an empty cell", { data: [-1] }, undefined],
  ["a wall on a hidden layer", { data: [WALL], visible: false }, undefined],
  ["a half transparent wall", { data: [WALL], opacity: 0.5 }, undefined],
  ["a wall on a layer below", { data: [WALL], role: "ground" as const }, undefined],
])("finds the tile that hides a layer, if there is one: %s", (_, layer, cover) => {
  const map = createMap("Test", 1, 1, tileset.id, "map-test", SIZE);
  const details = newLayer(map, { id: "details", name: "Details", role: "details" });
  map.layers = [details, newLayer(map, { id: "other", name: "Other", role: "foreground", ...layer })];
  expect(coverOf(map, pictures, details, { x: 0, y: 0 })?.tile.name).toBe(cover);
});
