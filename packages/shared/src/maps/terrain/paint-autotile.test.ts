import { describe, expect, it } from "vitest";
import { TilesetSchema } from "../../model/tilesets";
import { setMapTiles } from "../cell-edits";
import { createMap } from "../create-map";
import { AUTOTILE_MASKS } from "./autotile-masks";
import { paintAutotile } from "./paint-autotile";

/** Tile 0 is plain. The other tiles have the masks in the order of `AUTOTILE_MASKS`. */
const tileset = TilesetSchema.parse({
  schemaVersion: 1,
  id: "tileset-joins",
  name: "Joins",
  tileWidth: 16,
  tileHeight: 16,
  tiles: [undefined, ...AUTOTILE_MASKS].map((autotileMask, id) => ({
    id,
    name: `Tile ${id}`,
    color: "#000000",
    ...(autotileMask === undefined ? {} : { autotileGroup: "hedge", autotileMask }),
  })),
});
const pieceFor = (mask: number) => AUTOTILE_MASKS.indexOf(mask) + 1;
const hedge = tileset.tiles[1]!;

function paint(cells: [x: number, y: number][]) {
  let map = createMap("Garden", 5, 5, tileset.id);
  for (const [x, y] of cells) {
    map = setMapTiles(map, "layer-ground", paintAutotile(map, "layer-ground", x, y, hedge, tileset));
  }
  return (x: number, y: number) => map.layers[0]!.data[y * 5 + x];
}

describe("paintAutotile", () => {
  it("chooses the tiles of the painted cell and its neighbors", () => {
    const tileAt = paint([
      [1, 2],
      [2, 2],
      [3, 2],
    ]);
    expect([1, 2, 3].map((x) => tileAt(x, 2))).toEqual([pieceFor(16), pieceFor(8 + 16), pieceFor(8)]);
    expect(tileAt(2, 1)).toBe(0);
  });

  it("has no edge at the map's border", () => {
    expect(paint([[0, 0]])(0, 0)).toBe(pieceFor(1 + 2 + 8));
  });
});
