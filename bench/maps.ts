/*
 * Benchmarks three kinds of edits to a map of 2,048 × 2,048 cells: a stroke, a fill and a complete
 * retiling. Each `prepare` builds its map and returns a `run` that contains just the edit.
 */
import {
  createContourTileset,
  DIRT_TILE,
  GRASS_TILE,
  PATH_TILE,
} from "@halvane/shared/fixtures/contour-tileset";
import { createMap } from "@halvane/shared/maps/create-map";
import { floodFillRegion } from "@halvane/shared/maps/flood-fill";
import { MapStroke } from "@halvane/shared/maps/map-stroke";
import { retileContourChanges } from "@halvane/shared/maps/terrain/contour-retiling";
import type { Bench } from "./bench";

const MAP_SIZE = 2048;
const GROUND = "layer-ground";

const tileset = createContourTileset();
const largestMap = () => createMap("Continent", MAP_SIZE, MAP_SIZE, tileset.id);

export const benches: Bench[] = [
  {
    name: "paint one cell of the largest map and update the edges around it",
    limitMs: 16,
    rounds: 200,
    prepare() {
      const stroke = new MapStroke(largestMap(), tileset);
      // Moves one cell to the right with each call, so that a round doesn't paint a cell that
      // already has the path tile.
      let x = 0;
      return { run: () => stroke.paintTiles(GROUND, [{ x: x++, y: 5, tileId: PATH_TILE }]) };
    },
  },
  {
    name: "fill the largest map",
    limitMs: 500,
    prepare() {
      const map = largestMap();
      return { run: () => floodFillRegion(map, GROUND, 0, 0, DIRT_TILE) };
    },
  },
  {
    name: "retile every edge of the largest map",
    limitMs: 700,
    prepare() {
      const map = largestMap();
      const filled = floodFillRegion(map, GROUND, 0, 0, PATH_TILE);
      // Copies the layers and their data, because the loop below writes into the first one.
      const half = { ...filled, layers: filled.layers.map((layer) => ({ ...layer, data: [...layer.data] })) };
      // 2,048 isn't divisible by 3, so the grass shifts by one column per row: it starts at column
      // 0, then 1, then 2.
      for (let index = 0; index < MAP_SIZE ** 2; index += 3) half.layers[0]!.data[index] = GRASS_TILE;
      return { run: () => retileContourChanges(map, half, tileset) };
    },
  },
];
