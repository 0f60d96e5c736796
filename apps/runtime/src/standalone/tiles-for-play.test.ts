import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { TilesetSchema } from "@halvane/shared/model/tilesets";
import { expect, it } from "vitest";
import { withTilesAsRead, withTilesForPlay, withWholeTiles } from "./tiles-for-play";

it("keeps the look, movement cost and damage of every tile", () => {
  const [tileset] = createSmallProject().tilesets;
  const [tile] = tileset!.tiles;
  const plain = { ...tile!, id: 5, atlasIndex: 5, movementCost: 1, damage: 0 };
  const lava = {
    ...tile!,
    id: 6,
    atlasIndex: 2,
    movementCost: 1.5,
    damage: 3,
    animation: { frameTileIds: [5, 6], frameDurationMs: 100 },
  };
  const drawn = { ...tileset!, tiles: [plain, lava] };
  const written = JSON.parse(JSON.stringify(withTilesForPlay(drawn)));
  expect(withWholeTiles(written)).toEqual(TilesetSchema.parse(written));
  expect(withTilesAsRead({ ...drawn, tiles: [lava] }).tiles).toEqual(withWholeTiles(written).tiles.slice(1));
  const { color } = tile!;
  expect(TilesetSchema.parse(written).tiles).toMatchObject([
    { id: 5, color, movementCost: 1, damage: 0 },
    { id: 6, color, atlasIndex: 2, movementCost: 1.5, damage: 3, animation: lava.animation },
  ]);
});
