/*
 * Checks two ways of retiling a layer's terrain: all of it, or after an edit. Maps are drawn as
 * rows of letters, and the fixture's edge helpers name the expected tile by its neighbor mask and
 * its place in the 2 × 2 pattern. Retiling everything is tested against such tiles first, then
 * serves as the reference for retiling after random edits.
 */
import { describe, expect, it } from "vitest";
import {
  createContourTileset,
  DIRT_TILE,
  dirtTexture,
  GRASS_TILE,
  grassEdge,
  PATH_TILE,
  pathEdge,
} from "../../fixtures/contour-tileset";
import { seededRandom } from "../../fixtures/seeded-random";
import type { GameMap } from "../../model/maps";
import { TilesetSchema } from "../../model/tilesets";
import { setMapTiles } from "../cell-edits";
import { createMap } from "../create-map";
import { resizeMap } from "../resize-map";
import { retileContourChanges, retileContourTerrain } from "./contour-retiling";

const tileset = createContourTileset();
const GROUND = "layer-ground";

/**
 * Draws a map with one letter for each cell. All rows need the length of the first, because they
 * are joined into one list in which a cell's index is y × width + x.
 */
function mapOf(drawing: string[]): GameMap {
  const map = createMap("Test", drawing[0]!.length, drawing.length, tileset.id);
  const tiles: Record<string, number> = { g: GRASS_TILE, p: PATH_TILE, d: DIRT_TILE, ".": -1, "?": 9999 };
  map.layers[0]!.data = [...drawing.join("")].map((letter) => tiles[letter]!);
  return map;
}

const ground = (map: GameMap) => map.layers[0]!.data;

describe("retiling a layer", () => {
  it("alternates four textures in a 2 × 2 pattern and leaves other cells alone", () => {
    const retiled = ground(retileContourTerrain(mapOf(["ddd?", "ddd.", "dddd", "dddd"]), GROUND, tileset));
    expect([retiled[0], retiled[1], retiled[4], retiled[5]]).toEqual([0, 1, 2, 3].map(dirtTexture));
    expect([retiled[3], retiled[7]]).toEqual([9999, -1]);
  });

  it("draws edges toward the partner material, but not toward other materials or the map's border", () => {
    const island = ground(retileContourTerrain(mapOf(["pppp", "pgpp", "pppp", "pppp"]), GROUND, tileset));
    // Index 5 is the cell (1, 1), so its place in the pattern is 1 × 2 + 1 = 3. Mask 0 means that
    // no neighbor is grass.
    expect(island[5]).toBe(grassEdge(0, 3));
    const corner = ground(retileContourTerrain(mapOf(["pgpp", "pppp", "pppp", "pppp"]), GROUND, tileset));
    // 239 is 255 without 16, the bit for E, where the grass is. The neighbors beyond the border
    // count as connected.
    expect(corner[0]).toBe(pathEdge(239, 0));
    const mixed = ground(retileContourTerrain(mapOf(["gd.?", "gggg", "gggg", "gggg"]), GROUND, tileset));
    expect(mixed[0]).toBe(grassEdge(255, 0));
  });

  it("blends into the partner that surrounds the cell most, and in a tie into the first by name", () => {
    const edge = (id: number, partner: string, mask: number) => ({
      id,
      name: partner,
      color: "#000000",
      terrain: "road",
      autotileGroup: `road-${partner}`,
      autotileMask: mask,
      tags: ["terrain-contour", `blend-under-${partner}`, "texture-3"],
    });
    const plain = (id: number, terrain: string) => ({ id, name: terrain, color: "#000000", terrain });
    const roads = TilesetSchema.parse({
      ...tileset,
      // A neighbor at a side counts as much as two at corners.
      tiles: [
        plain(0, "ash"),
        plain(1, "weed"),
        edge(2, "weed", 255),
        edge(3, "weed", 250),
        edge(4, "ash", 253),
      ],
    });
    const map = mapOf(["dddd", "dddd", "dddd", "dddd"]);
    // Around the cell (1, 1), weed has two corners and ash has the side above, so they tie at two
    // and ash wins by name. Mask 253 lacks only N.
    map.layers[0]!.data = [1, 0, 1, -1, -1, 2, -1, -1, -1, -1, -1, -1, -1, -1, -1, -1];
    expect(ground(retileContourTerrain(map, GROUND, roads))[5]).toBe(4);
    // Without the ash, only the weed at NW and NE is left: 255 - 1 - 4 = 250.
    map.layers[0]!.data[1] = -1;
    expect(ground(retileContourTerrain(map, GROUND, roads))[5]).toBe(3);
  });

  it("returns the same map for a locked or unknown layer", () => {
    const map = mapOf(["gggg", "gggg", "gggg", "gggg"]);
    map.layers[0]!.locked = true;
    // `toBe` requires the same object, not just equal cells.
    expect(retileContourTerrain(map, GROUND, tileset)).toBe(map);
    expect(retileContourTerrain(map, "unknown", tileset)).toBe(map);
  });
});

describe("retiling after an edit", () => {
  it("has the same result as retiling everything", () => {
    // The fixed seed repeats the same strokes in every run, so a failure can be reproduced.
    const random = seededRandom(7);
    // The map has to be fully retiled before the first stroke, because cells that no stroke comes
    // near are compared too.
    let map = retileContourTerrain(createMap("Test", 12, 9, tileset.id), GROUND, tileset);
    for (let stroke = 0; stroke < 60; stroke += 1) {
      const tileId = [GRASS_TILE, PATH_TILE, DIRT_TILE, -1][random(4)]!;
      // A stroke has one to four cells, which may repeat, and -1 erases them.
      const cells = Array.from({ length: 1 + random(4) }, () => ({ x: random(12), y: random(9), tileId }));
      const painted = setMapTiles(map, GROUND, cells);
      map = retileContourChanges(map, painted, tileset);
      // `painted` is retiled as a whole for comparison, while the next stroke continues from the
      // partly retiled map, so a wrong tile can't go unnoticed.
      expect(ground(map)).toEqual(ground(retileContourTerrain(painted, GROUND, tileset)));
    }
  });

  it("retiles everything after a resize, and nothing if no cell differs", () => {
    const map = mapOf(["gggg", "gggg", "gggg", "gggg"]);
    const resized = resizeMap(map, 5, 5, PATH_TILE);
    // Cell 0 has only grass or the border around it, even after path was added, hence the full
    // mask 255.
    expect(ground(retileContourChanges(map, resized, tileset))[0]).toBe(grassEdge(255, 0));
    // The lists are new but hold equal tiles, so cells have to be compared by value to find that
    // nothing changed.
    const renamed = { ...map, layers: map.layers.map((layer) => ({ ...layer, data: [...layer.data] })) };
    expect(retileContourChanges(map, renamed, tileset)).toBe(renamed);
  });
});
