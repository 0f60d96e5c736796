/*
 * Measures the map editor's work on large maps without a window: placing and deleting trees,
 * painting, filling, updating collision and drawing chunks. The tileset and the 2048² map are
 * built once and shared, so the benchmarks must not change them. Costly setup belongs in prepare,
 * and run holds the edit or the drawing itself. Edits return a new map, which lets a round start
 * from the same map as the one before. For edits of single cells, the copies of the long lists are
 * made in advance.
 */
import { createProjectBundle } from "@halvane/shared/content/new-project/new-project";
import { drawContourSheet } from "@halvane/shared/fixtures/contour-sheet";
import { createContourTileset, GRASS_TILE, PATH_TILE } from "@halvane/shared/fixtures/contour-tileset";
import { seededRandom } from "@halvane/shared/fixtures/seeded-random";
import { type Cell, prepareCopy } from "@halvane/shared/maps/cells";
import { updateCollisionForTiles } from "@halvane/shared/maps/collision-for-tiles";
import { createMap } from "@halvane/shared/maps/create-map";
import { floodFillRegion } from "@halvane/shared/maps/flood-fill";
import { addMapLayer } from "@halvane/shared/maps/layers";
import { MapStroke } from "@halvane/shared/maps/map-stroke";
import { areRecordsEqual } from "@halvane/shared/maps/records-equal";
import { resizeMap } from "@halvane/shared/maps/resize-map";
import { retileContourChanges, retileContourTerrain } from "@halvane/shared/maps/terrain/contour-retiling";
import type { GameMap } from "@halvane/shared/model/maps";
import { DEFAULT_PROJECT_OPTIONS } from "@halvane/shared/model/project-options";
import type { Tileset } from "@halvane/shared/model/tilesets";
import { cellSizeAt } from "../apps/editor/src/page/map/drawing/cell-pictures";
import { sheetInMemory } from "../apps/editor/src/page/map/drawing/fixtures/sheet-in-memory";
import { MarkPictures } from "../apps/editor/src/page/map/drawing/mark-pictures";
import { composePlane, planeOf } from "../apps/editor/src/page/map/drawing/planes";
import { TilePictures } from "../apps/editor/src/page/map/drawing/tile-pictures";
import { deleteArea } from "../apps/editor/src/page/map/stamps/delete-area";
import { placeStampOnMap } from "../apps/editor/src/page/map/stamps/place-stamp-on-map";
import type { Bench, Measured } from "./bench";

const FRAME_MS = 16;
const SIDE = 2048;
const TILE_COUNT = 4569;
/**
 * Ids match positions in the list of tiles, so the last tile has the id 4568.
 */
const WALL_TILE = TILE_COUNT - 1;
const GROUND = "layer-ground";
const CHUNK_PIXELS = 256;
/** A view of 1,200 × 760 pixels shows parts of up to 6 × 4 chunks. Panning to the side adds a column of 4. */
const CHUNKS_IN_COLUMN = 4;
const CHUNKS_IN_VIEW = 24;

/** Creates the contour tileset with as many tiles as the largest tilesets have. */
function largeTileset(): Tileset {
  const tileset = createContourTileset();
  const [grass] = tileset.tiles;
  // The new ids continue from the current length, which keeps each id equal to its position. The
  // copies of grass lose their tags and their autotile group, so they count as plain tiles.
  for (let id = tileset.tiles.length; id < TILE_COUNT; id += 1) {
    tileset.tiles.push({ ...grass!, id, name: `Tile ${id}`, tags: [], autotileGroup: undefined });
  }
  // Replaces the tile with a changed copy and leaves the others as they are.
  tileset.tiles[WALL_TILE] = { ...tileset.tiles[WALL_TILE]!, collisionKind: "blocked" };
  return tileset;
}

/** Creates a map with grass, winding paths, an object on every fifth cell, and roofs. */
function largeMap(tileset: Tileset): GameMap {
  const map = createMap("Continent", SIDE, SIDE, tileset.id);
  const [ground, details] = map.layers;
  for (let index = 0; index < SIDE * SIDE; index += 1) {
    // Cells are stored row by row: index 2050 is x = 2, y = 1.
    const x = index % SIDE;
    const y = Math.floor(index / SIDE);
    // The waves give winding paths that are the same in every run. Cell 0 gives sin(0) + cos(0) =
    // 1, which is above 0.6, so it is a path.
    ground!.data[index] = Math.sin(x / 9) + Math.cos(y / 7) > 0.6 ? PATH_TILE : GRASS_TILE;
    if (index % 5 === 0) details!.data[index] = 2051;
  }
  // Roofs keep the object of every third cell, and the other cells are set to -1. Since objects
  // are on every fifth cell, the two meet on every fifteenth: 0, 15, 30.
  const roofs = details!.data.map((tileId, index) => (index % 3 === 0 ? tileId : -1));
  const layered = addMapLayer(map, { id: "layer-roofs", name: "Roofs", role: "foreground", data: roofs });
  // Comes last, because the edges between grass and path depend on the finished ground layer.
  return retileContourTerrain(layered, GROUND, tileset);
}

const tileset = largeTileset();
let map: GameMap | undefined;
const theMap = () => {
  // Built on first use and then kept, because it has more than 4 million cells. The benchmarks
  // that use it first ask for it in prepare, so the building isn't part of a round.
  map ??= largeMap(tileset);
  return map;
};

/** Draws map chunks that aren't cached yet, as panning and zooming do. */
function drawing(name: string, chunkCount: number, level: number): Bench {
  return {
    name,
    limitMs: FRAME_MS,
    prepare() {
      const sheet = drawContourSheet(tileset);
      // A view of the same memory with one number per pixel, not a copy.
      const pixels = new Uint32Array(sheet.data.buffer);
      const tiles = new TilePictures(tileset, { width: 16, height: 16 }, sheetInMemory({ ...sheet, pixels }));
      const source = {
        map: theMap(),
        tiles,
        marks: new MarkPictures(tiles.cell),
        roofRegionIds: new Set<number>(),
      };
      const planes = [planeOf("below", source), planeOf("above", source)];
      // The number of cells along one side of a chunk. If a cell is 16 pixels wide at this level,
      // that is 256 / 16 = 16.
      const side = CHUNK_PIXELS / cellSizeAt(tiles.cell, level).width;
      // One target serves all chunks, so that rounds don't measure the allocation of its pixels.
      const target = {
        width: CHUNK_PIXELS,
        height: CHUNK_PIXELS,
        pixels: new Uint32Array(CHUNK_PIXELS ** 2),
      };
      // Goes on counting across rounds, so that a round continues to the right of the last one.
      let drawn = 0;
      return {
        run() {
          for (let chunk = 0; chunk < chunkCount; chunk += 1) {
            // Starts again at the left before a chunk would pass the map's edge. With 16 cells per
            // chunk, the remainder is taken by 2032, so chunk 126 starts at 2016 and chunk 127 at
            // 0 again.
            const x = (drawn * side) % (SIDE - side);
            drawn += 1;
            for (const plane of planes) {
              composePlane(
                target,
                plane,
                { x, y: side, width: side, height: side },
                SIDE,
                tiles.cell,
                level,
                0,
              );
            }
          }
        },
      };
    },
  };
}

/**
 * Measures an edit that changes these lists of cells. The editor copies them in advance, while the page is idle. Each
 * round writes the same cells to the same copies.
 */
function withPreparedCopies(lists: readonly (readonly unknown[])[], edit: () => unknown): Measured {
  // Copying the lists is the slow part and happens here, outside the rounds. A list and its copy
  // share the same position.
  const copies = lists.map((cells) => cells.slice());
  return {
    run() {
      // Must come before the edit, which would otherwise have to copy the lists itself.
      for (const [position, cells] of lists.entries()) prepareCopy(cells, copies[position]);
      return edit();
    },
  };
}

/**
 * Lists the arrays that an edit of tiles can replace: a map with three layers gives four.
 */
const cellsOf = ({ collision, layers }: GameMap) => [collision, ...layers.map(({ data }) => data)];

/** A wood on a large map, and its edits as the editor makes them. */
function largeWood() {
  const { tilesets, mapStamps } = createProjectBundle({ ...DEFAULT_PROJECT_OPTIONS, developer: "Bench" });
  const forest = tilesets.find(({ id }) => id === "tileset-forest")!;
  const stamps = mapStamps.filter(({ tilesetId }) => tilesetId === forest.id);
  const oak = stamps.find(({ name }) => name === "Oak")!;
  // Expects the map before and after the change, and updates the edges around the cells that
  // differ. If nothing is different in the end, it returns the original object.
  const edit = (map: GameMap, change: GameMap) => {
    const changed = retileContourChanges(map, change, forest, (cells) => cells);
    return areRecordsEqual(map, changed) ? map : changed;
  };
  const plant = (map: GameMap, corner: Cell) =>
    edit(map, placeStampOnMap(map, oak, corner, stamps, forest).map);
  // The area has the size of the oak, so the corner must be the same one that was used for
  // planting.
  const fell = (map: GameMap, corner: Cell) =>
    edit(map, deleteArea(map, { ...corner, width: oak.width, height: oak.height }, stamps, forest));
  // A fixed seed plants the same wood in every run, which keeps the results comparable.
  const random = seededRandom(1);
  const places = Array.from({ length: 80 }, () => ({ x: random(27), y: random(17) }));
  // The trees are planted on a map of 30 × 20 cells, which is enlarged afterwards. Each of the 80
  // edits then handles 600 cells per list instead of more than a million.
  const wood = resizeMap(places.reduce(plant, createMap("Wood", 30, 20, forest.id)), 1024, 1024);
  // The last tree is the one to delete, because no later tree can have covered part of it.
  return { wood, plant, fell, planted: places.at(-1)! };
}

export const benches: Bench[] = [
  {
    name: "place a tree in a wood on a 1024² map",
    limitMs: FRAME_MS,
    prepare() {
      const { wood, plant } = largeWood();
      // The planted map isn't kept, so each round plants the tree in the same wood.
      return withPreparedCopies(cellsOf(wood), () => plant(wood, { x: 5, y: 3 }));
    },
  },
  {
    name: "delete a tree in a wood on a 1024² map",
    limitMs: FRAME_MS,
    prepare() {
      const { wood, fell, planted } = largeWood();
      return withPreparedCopies(cellsOf(wood), () => fell(wood, planted));
    },
  },
  {
    name: "paint a cell and update the edges around it, in a stroke on a 2048² map",
    limitMs: FRAME_MS,
    prepare() {
      // The stroke lasts for all rounds, like a long drag of the mouse, so starting it isn't
      // measured.
      const stroke = new MapStroke(theMap(), tileset);
      let x = 0;
      return {
        run() {
          // Moves to the next cell in each round, because painting the same cell again would
          // change nothing. After x = 2047 it returns to 0.
          x = (x + 1) % SIDE;
          stroke.paintTiles(GROUND, [{ x, y: 700, tileId: PATH_TILE }]);
        },
      };
    },
  },
  {
    name: "fill a whole 2048² map and update its edges",
    limitMs: 500,
    rounds: 5,
    prepare() {
      // With grass everywhere, a fill that starts at any cell reaches all 4,194,304 of them.
      const grass = theMap().layers[0]!.data.map(() => GRASS_TILE);
      const plain = { ...theMap(), layers: [{ ...theMap().layers[0]!, data: grass }] };
      return {
        run() {
          // The plain map stays as it is, so each round fills all of it again. Edges are updated
          // before the collision, which is worked out from the final tiles.
          const filled = floodFillRegion(plain, GROUND, 900, 900, PATH_TILE);
          const retiled = retileContourChanges(plain, filled, tileset, (cells) => cells);
          return updateCollisionForTiles(plain, retiled, tileset);
        },
      };
    },
  },
  {
    name: "update the collision after painting a column of walls on a 2048² map",
    limitMs: FRAME_MS,
    prepare() {
      const stroke = new MapStroke(theMap(), tileset);
      // Every fourth row gets a wall: 2048 / 4 = 512 changed cells, spread over the whole height
      // of the map.
      for (let y = 0; y < SIDE; y += 4) {
        stroke.paintTiles("layer-details", [{ x: 900, y, tileId: WALL_TILE }]);
      }
      // The stroke is already painted, so collision is the only list that needs a prepared copy.
      return withPreparedCopies([theMap().collision], () =>
        updateCollisionForTiles(theMap(), stroke.map, tileset),
      );
    },
  },
  {
    name: "update the collision of a 2048² map that was filled with walls",
    limitMs: 500,
    rounds: 5,
    prepare() {
      const [ground, ...others] = theMap().layers;
      // Only the ground is replaced. Compared with the shared map, each of its cells has a new
      // tile, so this is the largest update.
      const walls = { ...ground!, data: ground!.data.map(() => WALL_TILE) };
      return {
        run: () => updateCollisionForTiles(theMap(), { ...theMap(), layers: [walls, ...others] }, tileset),
      };
    },
  },
  drawing("pan: draw the column of a 2048² map that comes into view", CHUNKS_IN_COLUMN, 0),
  drawing("zoom: draw a whole view at full detail", CHUNKS_IN_VIEW, 0),
  drawing("zoom: draw a whole view zoomed out", CHUNKS_IN_VIEW, 3),
];
