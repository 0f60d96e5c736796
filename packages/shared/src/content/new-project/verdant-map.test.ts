/*
 * Checks that composed maps are repeatable, that the player can reach what matters on foot, and
 * that solid scenery is blocked. The tests share one bundle, built once with the starter tilesets
 * and stamps put in, while compose creates a new map for each call and has it repainted in place.
 */
import { describe, expect, it } from "vitest";
import { walkedCells } from "../../fixtures/walked-cells";
import { createMap } from "../../maps/create-map";
import type { GameMap } from "../../model/maps";
import { DEFAULT_PROJECT_OPTIONS } from "../../model/project-options";
import { createStarterMapStamps } from "../starter/tilesets/starter-stamps";
import { createStarterTilesets } from "../starter/tilesets/starter-tilesets";
import { createProjectBundle } from "./new-project";
import { composeVerdantMap } from "./verdant-map";

const bundle = createProjectBundle({ ...DEFAULT_PROJECT_OPTIONS, template: "blank" });
bundle.tilesets = createStarterTilesets();
bundle.mapStamps = createStarterMapStamps();

function compose(id: string, width: number, height: number, tileset: string): GameMap {
  const map = createMap(id, width, height, `tileset-${tileset}`, id);
  // The events have to be on the map before it is composed, because the cells around them are
  // opened during painting. The clone keeps this map's events separate from those of the shared
  // bundle.
  if (id === "map-start") map.events = structuredClone(bundle.maps[0]!.events);
  composeVerdantMap(bundle, map);
  return map;
}

describe("composed maps", () => {
  it("are the same each time", () => {
    expect(compose("map-start", 30, 20, "outdoor")).toEqual(compose("map-start", 30, 20, "outdoor"));
  });

  it("let the player walk from the start to every event and along the road", () => {
    const map = compose("map-start", 30, 20, "outdoor");
    const walked = walkedCells(map, 5, 10);
    for (const { x, y } of map.events) expect(walked.has(y * map.width + x)).toBe(true);
    // On a map 20 cells high the road covers rows 9 to 11. Column 28 is the last one inside the
    // blocked border at column 29, so this proves that the road is open to its far end.
    expect(walked.has(10 * map.width + 28)).toBe(true);
    const ground = map.layers[0]!.data;
    expect(ground.every((tile) => tile >= 64)).toBe(true);
  });

  it("block every cell with solid scenery on the first map", () => {
    const map = compose("map-start", 30, 20, "outdoor");
    // A tile counts as solid if a stamp of this tileset uses it in a cell that is also a collision
    // cell.
    const solidTiles = new Set(
      bundle.mapStamps
        .filter(({ tilesetId }) => tilesetId === map.tilesetId)
        .flatMap(({ cells, collisionCells }) =>
          cells
            .filter((cell) => collisionCells.some(({ x, y }) => x === cell.x && y === cell.y))
            .map(({ tileId }) => tileId),
        ),
    );
    // Lists the cells that show a solid tile but can be walked on, so a failure reports their
    // indexes.
    const open = map.layers.flatMap(({ data }) =>
      data.flatMap((tile, cell) => (solidTiles.has(tile) && !map.collision[cell] ? [cell] : [])),
    );
    expect(open).toEqual([]);
  });

  it("have furnished rooms that the player can walk through from the door", () => {
    const map = compose("map-room", 18, 14, "interior");
    // With a height of 14 the doorway covers columns 8 to 10 and rows 11 to 13, so the walk starts
    // inside it.
    expect(walkedCells(map, 9, 12).has(7 * map.width + 11)).toBe(true);
  });
});
