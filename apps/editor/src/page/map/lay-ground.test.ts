import { packTilesetPlans } from "@halvane/shared/content/packs/planning/world";
import { PACKS } from "@halvane/shared/content/packs/registry";
import { createStarterTilesets } from "@halvane/shared/content/starter/tilesets/starter-tilesets";
import { createMap } from "@halvane/shared/maps/create-map";
import { plainTile } from "@halvane/shared/maps/plain-tiles";
import { AssetSchema } from "@halvane/shared/model/assets";
import type { Tileset } from "@halvane/shared/model/tilesets";
import { expect, it } from "vitest";
import { groundTile, layGround } from "./lay-ground";

it.each([
  ["the ground that the tileset's terrain blends into", "its own sheet", 1024, 3584, false],
  ["the first tile", "a smaller sheet", 128, 64, true],
])("covers a new map with %s if the tileset has %s", (_ground, _sheet, width, height, isFirstTile) => {
  const [tileset] = createStarterTilesets();
  const sheet = AssetSchema.parse({
    id: "asset-sheet",
    name: "Sheet",
    type: "image",
    category: "tilesets",
    path: "assets/tilesets/sheet.png",
    metadata: { width, height },
  });
  const map = layGround(createMap("New", 4, 4), { ...tileset!, columns: width / tileset!.tileWidth }, sheet);
  expect(map.layers[0]!.data.every((id) => id === 0)).toBe(isFirstTile);
});

it("covers a new map with the tile without edges if the author's tileset begins with an autotile group", () => {
  const tiles = [0, 2, 255].map((autotileMask, id) => ({
    ...plainTile(id),
    collision: true,
    autotileGroup: "water",
    autotileMask,
  }));
  const tileset = { ...createStarterTilesets()[0]!, id: "tileset-own", assetId: "asset-own", tiles };
  const map = layGround(createMap("New", 4, 4), tileset, undefined);
  expect(new Set(map.layers[0]!.data)).toEqual(new Set([2]));
  expect(map.collision).not.toContain(false);
  expect(groundTile(tileset, undefined)).toBe(2);
});

it("finds the ground of a pack's tileset by its picture, even if the tileset has a different id", () => {
  const laid = (tileset: Tileset) => layGround(createMap("New", 4, 4), tileset, undefined).layers[0]!.data;
  const tilesets = PACKS.flatMap((pack) => [...packTilesetPlans(pack).values()].map((plan) => plan.tileset));
  for (const tileset of tilesets) expect(laid({ ...tileset, id: "tileset-own" })).toEqual(laid(tileset));
  expect(tilesets.some((tileset) => laid(tileset)[0] !== 0)).toBe(true);
});
