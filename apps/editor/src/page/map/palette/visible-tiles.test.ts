import { type TileDefinition, TilesetSchema } from "@halvane/shared/model/tilesets";
import { describe, expect, it } from "vitest";
import { type TileFilter, tileCategories, visibleTiles, withRecentTile } from "./visible-tiles";

const tiles: Partial<TileDefinition>[] = [
  { name: "Grass", category: "Ground" },
  { name: "Path join", autotileGroup: "path", autotileMask: 0 },
  { name: "Path", autotileGroup: "path", autotileMask: 255 },
  { name: "Path again", autotileGroup: "path", autotileMask: 255 },
  { name: "Path texture", autotileGroup: "path", autotileMask: 255, tags: ["texture-0"] },
  { name: "Stone Wall", tags: ["Castle"] },
];
const tileset = TilesetSchema.parse({
  schemaVersion: 1,
  id: "tileset-test",
  name: "Test",
  tileWidth: 16,
  tileHeight: 16,
  tiles: tiles.map((tile, id) => ({ color: "#000000", ...tile, id })),
});

const FILTER: TileFilter = {
  search: "",
  category: "All",
  favoritesOnly: false,
  showTerrainPieces: false,
  favoriteTileIds: new Set(),
  recentTileIds: [],
};
const idsOf = (filter: Partial<TileFilter>) =>
  visibleTiles(tileset, { ...FILTER, ...filter }).map((tile) => tile.id);

describe("the tiles that the palette shows", () => {
  it.each<[string, Partial<TileFilter>, number[]]>([
    ["one tile for each terrain", {}, [0, 2, 4, 5]],
    ["every piece of terrain", { showTerrainPieces: true }, [0, 1, 2, 3, 4, 5]],
    ["a terrain piece that is a favorite, first", { favoriteTileIds: new Set([1]) }, [1, 0, 2, 4, 5]],
    ["recent tiles before the rest", { recentTileIds: [5, 2] }, [5, 2, 0, 4]],
    [
      "favorites before recent ones",
      { recentTileIds: [5, 2], favoriteTileIds: new Set([4, 2]) },
      [2, 4, 5, 0],
    ],
    ["only favorites", { favoritesOnly: true, favoriteTileIds: new Set([5]) }, [5]],
    ["names that match, whatever the case", { search: " WALL " }, [5]],
    ["tags that match", { search: "castle" }, [5]],
    ["one category", { category: "Ground" }, [0]],
  ])("%s", (_, filter, expected) => expect(idsOf(filter)).toEqual(expected));

  it("keep their order while the palette is open", () => {
    const order = { recentTileIds: [5], favoriteTileIds: new Set([1]) };
    const later = { ...FILTER, recentTileIds: [4, 5], favoriteTileIds: new Set([2]) };
    expect(visibleTiles(tileset, later, order).map(({ id }) => id)).toEqual([1, 5, 0, 2, 4]);
  });

  it("lists tiles without a category as uncategorized", () => {
    expect(tileCategories(tileset)).toEqual(["All", "Ground", "Uncategorized"]);
  });

  it("keeps the last twelve tiles used, each once", () => {
    expect(withRecentTile([9, 5], 5)).toEqual([5, 9]);
    const many = Array.from({ length: 12 }, (_, id) => id);
    expect(withRecentTile(many, 40)).toEqual([40, ...many.slice(0, 11)]);
  });
});
