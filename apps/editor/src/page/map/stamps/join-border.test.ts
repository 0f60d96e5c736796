import { expandGenrePack } from "@halvane/shared/content/packs/expand-pack";
import { FANTASY_PACK } from "@halvane/shared/content/packs/fantasy/pack";
import { mapIndex } from "@halvane/shared/maps/cells";
import { createMap } from "@halvane/shared/maps/create-map";
import { paintAutotile } from "@halvane/shared/maps/terrain/paint-autotile";
import { expect, it } from "vitest";
import { placeStampOnMap } from "./place-stamp-on-map";

it("continues a room's walls beyond the map's border, like the terrain brush", () => {
  const { mapStamps, tilesets } = expandGenrePack(FANTASY_PACK);
  const kitchen = mapStamps.find(({ name }) => name === "Cottage Kitchen")!;
  const tileset = tilesets.find(({ id }) => id === kitchen.tilesetId)!;
  const house = createMap("House", kitchen.width, kitchen.height, tileset.id);
  const { map } = placeStampOnMap(house, kitchen, { x: 0, y: 0 }, mapStamps, tileset);
  const details = map.layers.find(({ role }) => role === "details")!;
  const besideFront = Array.from({ length: map.height - 1 }, (_, y) =>
    [0, map.width - 1].map((x) => ({ x, y })),
  );
  for (const cell of besideFront.flat()) {
    const tileId = details.data[mapIndex(map, cell.x, cell.y)]!;
    const painted = paintAutotile(map, details.id, cell.x, cell.y, tileset.tiles[tileId]!, tileset);
    expect(painted).toContainEqual({ ...cell, tileId });
  }
});
