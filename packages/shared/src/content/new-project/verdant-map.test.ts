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
  if (id === "map-start") map.events = structuredClone(bundle.maps[0]!.events);
  composeVerdantMap(bundle, map);
  return map;
}

describe("composed maps", () => {
  it("give the same picture each time", () => {
    expect(compose("map-start", 30, 20, "outdoor")).toEqual(compose("map-start", 30, 20, "outdoor"));
  });

  it("let the player walk from the start to every event and along the road", () => {
    const map = compose("map-start", 30, 20, "outdoor");
    const walked = walkedCells(map, 5, 10);
    for (const { x, y } of map.events) expect(walked.has(y * map.width + x)).toBe(true);
    expect(walked.has(10 * map.width + 28)).toBe(true);
    const ground = map.layers[0]!.data;
    expect(ground.every((tile) => tile >= 64)).toBe(true);
  });

  it("lets nobody walk into the scenery of the first map", () => {
    const map = compose("map-start", 30, 20, "outdoor");
    const solidTiles = new Set(
      bundle.mapStamps
        .filter(({ tilesetId }) => tilesetId === map.tilesetId)
        .flatMap(({ cells, collisionCells }) =>
          cells
            .filter((cell) => collisionCells.some(({ x, y }) => x === cell.x && y === cell.y))
            .map(({ tileId }) => tileId),
        ),
    );
    const open = map.layers.flatMap(({ data }) =>
      data.flatMap((tile, cell) => (solidTiles.has(tile) && !map.collision[cell] ? [cell] : [])),
    );
    expect(open).toEqual([]);
  });

  /** Where the sample game's doors, arrivals and ways out are. */
  it.each([
    [
      "map-village",
      40,
      28,
      "village",
      [
        [6, 11],
        [18, 8],
        [32, 14],
        [9, 25],
        [30, 26],
        [38, 14],
        [23, 13],
        [24, 17],
      ],
    ],
    [
      "map-farmland",
      42,
      28,
      "outdoor",
      [
        [2, 14],
        [39, 14],
        [13, 9],
      ],
    ],
    [
      "map-forest",
      42,
      30,
      "forest",
      [
        [2, 15],
        [39, 15],
        [23, 24],
      ],
    ],
    [
      "map-graveyard",
      38,
      28,
      "graveyard",
      [
        [2, 14],
        [31, 9],
        [19, 11],
      ],
    ],
    [
      "map-catacombs",
      42,
      30,
      "dungeon",
      [
        [3, 15],
        [7, 10],
        [26, 24],
        [38, 14],
        [24, 20],
      ],
    ],
    [
      "map-warden-arena",
      28,
      20,
      "battle-arena",
      [
        [4, 10],
        [18, 10],
      ],
    ],
    [
      "map-home",
      18,
      14,
      "interior",
      [
        [9, 11],
        [9, 12],
        [5, 6],
      ],
    ],
    [
      "map-shop",
      18,
      14,
      "interior",
      [
        [9, 11],
        [11, 7],
      ],
    ],
  ] as const)("join up the places of %s", (id, width, height, tileset, places) => {
    const map = compose(id, width, height, tileset);
    const [first, ...others] = places;
    const walked = walkedCells(map, first![0], first![1]);
    for (const [x, y] of others) expect([x, y, walked.has(y * width + x)]).toEqual([x, y, true]);
  });
});
