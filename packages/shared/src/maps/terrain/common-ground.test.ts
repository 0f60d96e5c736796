/*
 * Checks that `commonGround` adds up the tiles of a terrain before it compares them, and copes
 * with a map without layers.
 */
import { expect, it } from "vitest";
import { createSmallProject } from "../../fixtures/small-project";
import { commonGround } from "./common-ground";

it("finds the terrain that covers most of a map, not the most frequent single tile", () => {
  const { tilesets, maps } = createSmallProject();
  const tile = (id: number, terrain: string) => ({ ...tilesets[0]!.tiles[0]!, id, terrain });
  const tileset = { ...tilesets[0]!, tiles: [tile(0, "road"), tile(1, "grass"), tile(2, "grass")] };
  // Road has three cells with one tile; grass has 2 + 2. The four empty cells must not count.
  const ground = { ...maps[0]!.layers[0]!, data: [0, 0, 0, -1, -1, -1, -1, 1, 1, 2, 2] };
  expect(commonGround({ layers: [ground] }, tileset)?.terrain).toBe("grass");
  expect(commonGround({ layers: [] }, tileset)).toBeUndefined();
});
