/*
 * Tests how materials become tiles: the movement rules and layer each kind implies, the ids tiles
 * get, and the size of the sheet that holds them. `material` supplies a complete ground material,
 * so each case states only what differs.
 */
import { expect, test } from "vitest";
import { TilesetSchema } from "../../../model/tilesets";
import { tilesetAssetPath } from "../pack-paths";
import type { GenreMaterial } from "../world-specs";
import { planGenreTileset, tileFor, tilesetAssetFor } from "./tilesets";

const material = (changes: Partial<GenreMaterial>): GenreMaterial => ({
  id: "stone",
  name: "Stone",
  kind: "ground",
  color: "#808080",
  ...changes,
});

test.each([
  [{ kind: "wall" }, { collision: true, collisionKind: "blocked", layerRecommendation: "details" }],
  [{ kind: "hazard" }, { collision: false, collisionKind: "hazard", layerRecommendation: "details" }],
  [{ kind: "floor" }, { collision: false, collisionKind: "passable", layerRecommendation: "ground" }],
  [
    { kind: "prop", collision: true, collisionKind: "passable" },
    { collision: true, collisionKind: "passable" },
  ],
  [{ kind: "structure", layer: "foreground" }, { layerRecommendation: "foreground" }],
  [
    { terrain: "water", tags: ["deep"] },
    { terrain: "water", tags: ["ground", "deep"] },
  ],
] as const)("a tile of the material %o has the movement rules %o", (changes, fields) => {
  // `toMatchObject` compares just the listed fields. The prop case shows that an explicit
  // `collision` and `collisionKind` are kept even if they disagree.
  expect(tileFor(material(changes as Partial<GenreMaterial>), 0)).toMatchObject(fields);
});

test("tiles are in the order of the materials, and the sheet has room for all", () => {
  const materials = [
    material({ id: "a" }),
    material({ id: "b" }),
    material({ id: "c", name: "Path", autotile: true }),
  ];
  const plan = planGenreTileset({ id: "tileset-test", name: "Test", materials });
  expect(plan.materials.map(({ firstTileId, tileCount }) => [firstTileId, tileCount])).toEqual([
    [0, 1],
    [1, 1],
    [2, 47],
  ]);
  // The autotiles start at 2, so tile 48 is the last of the 47.
  expect(plan.tileset.tiles[48]).toMatchObject({
    id: 48,
    name: "Path 47",
    autotileGroup: "c",
    autotileMask: 255,
  });
  expect(TilesetSchema.parse(plan.tileset)).toEqual(plan.tileset);
  // 49 tiles in 8 columns need 7 rows. At 32 pixels per tile, that makes 256 by 224.
  expect(tilesetAssetFor(plan, tilesetAssetPath("tileset-test"))).toMatchObject({
    id: "asset-tileset-test",
    path: "assets/tilesets/test.png",
    metadata: { width: 256, height: 224, columns: 8, rows: 7 },
  });
});
