/*
 * Checks which movement cost and damage TerrainSystem finds under a character's feet, and when
 * damage is due. Most tests build a tiny map with terrainOf(), one row of cells of 10 by 10
 * pixels, and query it with at(). One test instead walks through all cells of the included maps,
 * and the last one needs no map because damageTick() depends just on time and damage.
 */
import { createProjectBundle } from "@halvane/shared/content/new-project/new-project";
import { installGenrePack } from "@halvane/shared/content/packs/install-pack";
import { PACKS } from "@halvane/shared/content/packs/registry";
import { createSampleProjectBundle } from "@halvane/shared/content/sample-game/sample-game";
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import type { GameMap } from "@halvane/shared/model/maps";
import { DEFAULT_PROJECT_OPTIONS } from "@halvane/shared/model/project-options";
import type { TileDefinition, Tileset } from "@halvane/shared/model/tilesets";
import { describe, expect, it } from "vitest";
import { asInBuild } from "../../standalone/records-in-play";
import { TerrainSystem } from "./terrain-system";

const project = createSmallProject();
const ROAD = 100;
const MUD = 101;
const LAVA = 102;
const PLAIN = 103;

/**
 * Copies the example's first tile for each kind of terrain and resets cost and damage, so that a
 * tile differs just in what its test is about.
 */
function tileset(): Tileset {
  const [example] = project.tilesets;
  const tile = (id: number, change: Partial<TileDefinition>): TileDefinition => ({
    ...example!.tiles[0]!,
    id,
    movementCost: 1,
    damage: 0,
    ...change,
  });
  const tiles = [
    tile(ROAD, { movementCost: 0.5 }),
    tile(MUD, { movementCost: 3 }),
    tile(LAVA, { damage: 4 }),
    tile(PLAIN, {}),
  ];
  return { ...example!, tiles };
}

/** A row of cells, each with its tiles on ground, details and foreground. */
function terrainOf(cells: number[][], hidden = false): TerrainSystem {
  // A cell may list fewer than three tiles. The rest become -1, which matches no tile and so has
  // no effect.
  const [example] = project.maps;
  const layers = (["ground", "details", "foreground"] as const).map((role, index) => ({
    ...example!.layers[0]!,
    id: `layer-${role}`,
    role,
    visible: !(hidden && role === "details"),
    opacity: 1,
    data: cells.map((tiles) => tiles[index] ?? -1),
  }));
  const map: GameMap = { ...example!, width: cells.length, height: 1, tileWidth: 10, tileHeight: 10, layers };
  const terrain = new TerrainSystem();
  terrain.load(map, tileset());
  return terrain;
}

describe("terrain", () => {
  // The highest cost other than 1 wins, so mud beats a road (3 over 0.5), but plain ground doesn't
  // slow a road down to 1. Damage is looked up separately, and the foreground layer doesn't count.
  it.each([
    [[ROAD, MUD], { movementCost: 3, damage: 0 }],
    [[ROAD, PLAIN], { movementCost: 0.5, damage: 0 }],
    [[PLAIN, -1, MUD], { movementCost: 1, damage: 0 }],
    [[ROAD, LAVA], { movementCost: 0.5, damage: 4 }],
    [[], { movementCost: 1, damage: 0 }],
  ])("with the tiles %j has the movement cost and damage %j", (tiles, expected) => {
    expect(terrainOf([tiles]).at(5, 10)).toEqual(expected);
  });

  it("ignores hidden layers and positions off the map", () => {
    const terrain = terrainOf([[ROAD, MUD]], true);
    expect(terrain.at(5, 10).movementCost).toBe(0.5);
    expect(terrain.at(-1, 10).movementCost).toBe(1);
    // Feet on the cell's upper edge are on the cell above, which doesn't exist.
    expect(terrain.at(5, 0).movementCost).toBe(1);
  });

  it("uses tiles that events have set, even on visited cells", () => {
    const terrain = terrainOf([[PLAIN], [PLAIN]]);
    // This first query caches the effect of the second cell. The later one would still return 1 if
    // setTile() didn't drop the cached entry.
    expect(terrain.at(15, 10).movementCost).toBe(1);
    terrain.setTile({ layerId: "layer-ground", x: 1, y: 0, tileId: MUD });
    expect([terrain.at(5, 10), terrain.at(15, 10)].map(({ movementCost }) => movementCost)).toEqual([1, 3]);
  });

  it("is never too slow to leave on the included maps, even inside walls", () => {
    const starter = createProjectBundle(DEFAULT_PROJECT_OPTIONS);
    const bundles = [
      createSampleProjectBundle(),
      ...PACKS.map((pack) => installGenrePack(starter, pack).bundle),
    ];
    const terrain = new TerrainSystem();
    const held: string[] = [];
    for (const { maps, tilesets } of bundles.map(asInBuild)) {
      for (const map of maps) {
        terrain.load(map, tilesets.find(({ id }) => id === map.tilesetId)!);
        for (let y = 0; y < map.height; y += 1) {
          for (let x = 0; x < map.width; x += 1) {
            // The middle of the cell's lower edge. at() looks one pixel above the feet, so this is
            // still row y and not the row below.
            const { movementCost } = terrain.at((x + 0.5) * map.tileWidth, (y + 1) * map.tileHeight);
            // Collects the cells instead of failing at the first, so that a failure lists map and
            // position of all that are too slow.
            if (movementCost > 2) held.push(`${map.id} ${x},${y}`);
          }
        }
      }
    }
    expect(held).toEqual([]);
  });

  // The first contact starts a cooldown of 1000 ms. It goes on running off the terrain: 500 ms and
  // 400 ms leave 100, so the third call gives no damage, and the last 100 ms make it due again.
  it("hurts at once, then once per second, even if the player leaves in between", () => {
    const terrain = new TerrainSystem();
    expect(terrain.damageTick(16, 4)).toBe(4);
    expect(terrain.damageTick(500, 0)).toBe(0);
    expect(terrain.damageTick(400, 4)).toBe(0);
    expect(terrain.damageTick(100, 4)).toBe(4);
  });
});
