/*
 * Checks the finished starter tilesets and stamps against the rules that saved maps and the map
 * editor's painting depend on. Both are built by the real functions, so the tests also catch
 * tables that have drifted apart, such as tile bands that no longer meet. Many checks go by tile
 * name, so renaming a tile can fail a test although its behavior is the same.
 */
import { describe, expect, it } from "vitest";
import { AUTOTILE_MASKS } from "../../../maps/terrain/autotile-masks";
import { markOf } from "../../../maps/tile-marks";
import { MapStampSchema } from "../../../model/map-stamps";
import { TilesetSchema } from "../../../model/tilesets";
import { createRectangleStamps, rectangleStamp } from "./rectangle-stamps";
import { seedsOf, toTileset } from "./seeded-tilesets";
import { createStarterMapStamps } from "./starter-stamps";
import { createStarterTilesets } from "./starter-tilesets";
import { FIRST_STAMP_TILE, TILE_COUNT } from "./tile-bands";
import { TILESET_SPECS } from "./tileset-specs";

/**
 * These records are frozen and shared by all the tests below, which only read them.
 */
const tilesets = createStarterTilesets();
const outdoor = tilesets[0]!;

/** How painting a tile changes a cell's collision, by the tile's name. */
const MARKS = [
  ["opens", /Bridge$|^Stairs( [258])?$/],
  [
    "none",
    /^(Rug|Arch|Grate|Platform|Mushrooms|Fern|Wild Herbs|Vines|Flowers|Flower Patch|.* (Spawn|Plate|Seal))$/,
  ],
  ["none", /(Canopy|Roof|Overlay|Floor|Path|Road|Steps)( Left| Right| \d+)?$/],
  ["none", /^(Red banner|Whole .* rug|Ferns|Leaf drift|Wheat) \d+$|^Stairs [134679]$/],
  ["blocks", /Wall( \d+)?$|^Material wall/],
  ["blocks", /Water|^Stream|^Pond bean (8|9)$/],
  ["blocks", /(?<!Open )Door$|Fence|Gate$|(Sign|Board)$/],
  ["blocks", /^(Tree Trunk|Grave Marker|Bed|Rock|Pillar|Pit|Barrels|Oak 14|Cottage 11|interior Detail 58)$/],
] as const;

describe("starter tilesets", () => {
  // The first check makes sure that the pattern still matches some tile, since the second would
  // pass on an empty list. Names go through a set because the same stamp tiles occur in every
  // tileset.
  it.each(MARKS)('have the collision mark "%s" on tiles named %s', (mark, name) => {
    const called = tilesets.flatMap(({ tiles }) => tiles.filter((tile) => name.test(tile.name)));
    expect(called).not.toEqual([]);
    expect([...new Set(called.filter((tile) => markOf(tile) !== mark).map((tile) => tile.name))]).toEqual([]);
  });

  // A foreground tile is drawn over characters, so a mark other than "none" would change collision
  // under something meant to be overhead.
  it("have no foreground tiles that block", () => {
    const above = tilesets.flatMap(({ tiles }) =>
      tiles.filter(({ layerRecommendation }) => layerRecommendation === "foreground"),
    );
    expect(above.filter((tile) => markOf(tile) !== "none")).toEqual([]);
  });

  it("number their tiles from 0 without gaps, starting with the plain tiles", () => {
    TILESET_SPECS.forEach(([word, name], index) => {
      const tileset = tilesets[index]!;
      // Animation is left out of the comparison because the dungeon's water channel gets other
      // frames in the finished tileset than in its seed.
      const plain = toTileset(word, name, seedsOf(word)).tiles.map(({ animation: _, ...tile }) => tile);
      expect(plain).toHaveLength(64);
      expect(tileset.id).toBe(`tileset-${word}`);
      expect(tileset.tiles.slice(0, 64)).toMatchObject(plain);
      expect(tileset.tiles).toHaveLength(TILE_COUNT);
      // This also proves that the bands meet. The edges start at 106, and two pairs with 256 masks
      // in four textures end at 2154, which leaves 752 tiles for the other four pairs before the
      // stamps start at 2906.
      expect(tileset.tiles.every((tile, id) => tile.id === id && tile.atlasIndex === id)).toBe(true);
    });
    // Parsing must return an equal record, so the schema may neither drop a field nor fill one in.
    expect(TilesetSchema.parse(outdoor)).toEqual(outdoor);
  });

  it.each([
    [0, { name: "Grass 1", collision: false, layerRecommendation: "ground" }],
    [8, { name: "Dirt Path Autotile 0", autotileMask: 0, autotileGroup: "grass-dirt" }],
    [24, { name: "Still Water 1", region: 1, animation: { frameTileIds: [24, 25, 26, 27] } }],
    [45, { name: "Tall Grass", collision: true, collisionKind: "slow", movementCost: 1.8 }],
    [50, { name: "Corrupted Plants", damage: 5, region: 2 }],
    [52, { name: "Tree Trunk", movementCost: 100 }],
    [60, { name: "Wood Bridge", collision: true, collisionKind: "bridge" }],
    [63, { name: "Ancient Waystone" }],
  ])("keep outdoor tile %i as existing maps expect it", (id, expected) => {
    // Only the listed fields are compared, so a tile may gain others without failing here.
    expect(outdoor.tiles[id]).toMatchObject(expected);
  });

  it("replace the catacombs' drain with running water", () => {
    // The slice starts one tile before the channel and ends three after it, to show that the swap
    // at id 36 moved none of its neighbors.
    const dungeon = tilesets.find(({ id }) => id === "tileset-dungeon")!;
    expect(dungeon.tiles.slice(35, 40).map(({ name }) => name)).toEqual([
      "Pillar",
      "Animated Water Channel",
      "Gate",
      "Chain",
      "Wall Torch",
    ]);
  });

  it("animate water with pictures of water", () => {
    const animated = tilesets.flatMap(({ tiles }) =>
      tiles.flatMap(({ animation }) => animation?.frameTileIds.map((id) => tiles[id]!.name) ?? []),
    );
    // Two animations of four frames each: the outdoor still water and the dungeon's water channel.
    expect(animated).toHaveLength(8);
    expect(animated.filter((name) => !name.includes("Water"))).toEqual([]);
  });

  it("have every edge in four textures", () => {
    // Plain material tiles share a group with their first edges, so the name filter keeps them out
    // of the count. Each mask must then occur exactly four times on average, once per texture.
    const masksOf = (group: string) => {
      const tiles = outdoor.tiles.filter(
        (tile) => tile.autotileGroup === group && tile.name.startsWith("Rounded"),
      );
      const masks = [...new Set(tiles.map((tile) => tile.autotileMask))];
      expect(tiles).toHaveLength(masks.length * 4);
      return masks;
    };
    expect(masksOf("verdant-dirt-on-grass")).toHaveLength(256);
    expect(masksOf("verdant-grass-on-dirt")).toHaveLength(256);
    // The pairs after the first two use the shorter mask list, and its order has to match as well.
    for (const group of ["stone-on-grass", "stone-on-dirt", "stone-on-floor", "water-on-grass"]) {
      expect(masksOf(`verdant-${group}`)).toEqual(AUTOTILE_MASKS);
    }
  });
});

describe("starter stamps", () => {
  const stamps = createStarterMapStamps();

  it("use every stamp tile of their tileset once", () => {
    for (const { id } of tilesets) {
      const own = stamps.filter((stamp) => stamp.tilesetId === id);
      // Every tileset carries the full set of designs.
      expect(own).toHaveLength(68);
      const tiles = own.flatMap(({ cells }) => cells.map(({ tileId }) => tileId));
      // The order counts too: reading the stamps one after another must give 2906, 2907 and so on
      // up to 3559, which is 654 tiles.
      expect(tiles).toEqual(
        Array.from({ length: TILE_COUNT - FIRST_STAMP_TILE }, (_, index) => FIRST_STAMP_TILE + index),
      );
    }
    expect(MapStampSchema.array().parse(stamps)).toEqual(stamps);
    // Ids stay distinct across tilesets because each contains the tileset's word.
    expect(new Set(stamps.map(({ id }) => id)).size).toBe(stamps.length);
  });

  it("leave the door of a house open", () => {
    const cottage = stamps.find(({ id }) => id === "verdant-village-cottage")!;
    expect([cottage.width, cottage.height]).toEqual([5, 5]);
    // The door is the middle cell of the bottom row, and the wall cell beside it must still block.
    expect(cottage.collisionCells).not.toContainEqual({ x: 2, y: 4 });
    expect(cottage.collisionCells).toContainEqual({ x: 1, y: 4 });
  });

  it("add a border with an entrance to plain rectangles", () => {
    const house = rectangleStamp("a", "A", "B", "t", 7, 6, 0, 9, []);
    // The inside of a 7 × 6 rectangle is 5 × 4, or 20 cells. The other 22 form the border, and the
    // entrance takes one from the blocking cells.
    expect(house.cells.filter(({ layer }) => layer === "ground")).toHaveLength(20);
    expect(house.collisionCells).toHaveLength(21);
    expect(house.collisionCells).not.toContainEqual({ x: 3, y: 5 });
    // The fallback table is called directly, because createStarterMapStamps skips it while there
    // are drawn designs.
    expect(createRectangleStamps()).toHaveLength(11);
  });
});
