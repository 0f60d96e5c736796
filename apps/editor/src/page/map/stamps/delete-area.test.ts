import { createDefaultTileset } from "@halvane/shared/content/new-project/default-tileset";
import { createProjectBundle } from "@halvane/shared/content/new-project/new-project";
import { createMap } from "@halvane/shared/maps/create-map";
import { layersFromBelow } from "@halvane/shared/maps/layers";
import { copyMapRegion } from "@halvane/shared/maps/regions";
import { markOf } from "@halvane/shared/maps/tile-marks";
import { tilesetLookup } from "@halvane/shared/maps/tileset-lookup";
import type { MapStamp } from "@halvane/shared/model/map-stamps";
import type { GameMap } from "@halvane/shared/model/maps";
import { DEFAULT_PROJECT_OPTIONS } from "@halvane/shared/model/project-options";
import type { Tileset } from "@halvane/shared/model/tilesets";
import { expect, it } from "vitest";
import { deleteArea } from "./delete-area";
import { placeStampOnMap } from "./place-stamp-on-map";

const options = { ...DEFAULT_PROJECT_OPTIONS, developer: "Test" };
const starter = createProjectBundle(options);
const fantasy = createProjectBundle({ ...options, template: "blank", genrePackId: "fantasy" });
const modern = createProjectBundle({ ...options, template: "blank", genrePackId: "modern" });

/** Cells that stay empty or blocked for no reason after placing and deleting the stamp. */
function tracesOf(stamp: MapStamp, tileset: Tileset): number[] {
  const map = createMap("Field", stamp.width, stamp.height, tileset.id);
  const placed = placeStampOnMap(map, stamp, { x: 0, y: 0 }, [stamp], tileset).map;
  const left = deleteArea(placed, { x: 0, y: 0, ...stamp }, [stamp], tileset);
  const { tiles } = tilesetLookup(tileset);
  return left.layers[0]!.data.flatMap((tileId, index) => {
    const tile = tiles[tileId];
    return tile && left.collision[index] === (markOf(tile) === "blocks") ? [] : [index];
  });
}

it.each([
  ["starter-assets", starter],
  ["fantasy", fantasy],
])(
  "leaves no gaps in the ground and no wrong collision after deleting a stamp of %s",
  (_, { mapStamps, tilesets }) => {
    const traces = mapStamps.filter(
      (stamp) => tracesOf(stamp, tilesets.find(({ id }) => id === stamp.tilesetId)!).length > 0,
    );
    expect(mapStamps.length).toBeGreaterThan(100);
    expect(traces.map(({ name }) => name)).toEqual([]);
  },
);

it.each([
  ["tileset-forest", starter, { name: "Maple", x: 5, y: 3 }],
  ["tileset-fantasy-village", fantasy, { name: "Pine", x: 4, y: 2 }],
])(
  "%s: spares the trees that reach into a deleted area, unless there is nothing else",
  (id, project, tree) => {
    const forest = project.tilesets.find((tileset) => tileset.id === id)!;
    const stamps = project.mapStamps.filter(({ tilesetId }) => tilesetId === id);
    const plant = (map: GameMap, name: string, x: number, y: number) =>
      placeStampOnMap(map, stamps.find((stamp) => stamp.name === name)!, { x, y }, stamps, forest).map;
    const oak = plant(createMap("Wood", 16, 12, forest.id), "Oak", 2, 2);
    const both = plant(oak, tree.name, tree.x, tree.y);
    const aroundTree = { x: 4, y: 2, width: 7, height: 6 };
    const left = deleteArea(both, aroundTree, stamps, forest);
    expect(tilesAndCollision(left)).toEqual(tilesAndCollision(oak));
    const cut = tilesAndCollision(deleteArea(left, aroundTree, stamps, forest));
    expect(cut.tiles.filter((tiles) => tiles.length > 1)).toHaveLength(8);
    expect(cut.tiles.every((tiles) => tiles.length > 0)).toBe(true);
  },
);

/** The cell of the cypress that stands behind the arch. */
const CYPRESS = 0;
const MAP_EDGE = [0, 1, 2, 3];

it.each([
  ["an arch", starter, "Starter Field", { x: 15, y: 4, width: 4, height: 4 }, [CYPRESS]],
  ["an oak", starter, "Starter Field", { x: 20, y: 0, width: 4, height: 4 }, MAP_EDGE],
  ["a shelf", modern, "Northgate Precinct", { x: 4, y: 7, width: 2, height: 3 }, []],
])("leaves no invisible wall where %s of a supplied map stood", (_, project, name, area, left) => {
  const map = project.maps.find((supplied) => supplied.name === name)!;
  const tileset = project.tilesets.find(({ id }) => id === map.tilesetId)!;
  const stamps = project.mapStamps.filter(({ tilesetId }) => tilesetId === tileset.id);
  const { collision } = copyMapRegion(deleteArea(map, area, stamps, tileset), area)!;
  expect(collision.flatMap((isBlocked, index) => (isBlocked ? [index] : []))).toEqual(left);
});

it("gives a wall new ends where a part of it is deleted", () => {
  const [END, MIDDLE, OTHER_END] = [0, 1, 2];
  const tiles = [16, 24, 8].map((autotileMask, id) => ({
    ...createDefaultTileset().tiles[0]!,
    id,
    autotileGroup: "wall",
    autotileMask,
  }));
  const map = createMap("House", 5, 1, "tileset");
  const data = [END, MIDDLE, MIDDLE, MIDDLE, OTHER_END];
  const walled = {
    ...map,
    layers: map.layers.map((layer, depth) => ({ ...layer, data: depth === 1 ? data : [] })),
  };
  const left = deleteArea(walled, { x: 2, y: 0, width: 1, height: 1 }, [], {
    ...createDefaultTileset(),
    tiles,
  });
  expect(left.layers[1]!.data).toEqual([END, OTHER_END, -1, END, OTHER_END]);
});

/** The tiles of each cell in drawing order, and the cells' collision. */
const tilesAndCollision = (map: GameMap) => ({
  tiles: map.collision.map((_, index) =>
    layersFromBelow(map).flatMap(({ data }) => (data[index]! >= 0 ? data[index]! : [])),
  ),
  collision: map.collision,
});
