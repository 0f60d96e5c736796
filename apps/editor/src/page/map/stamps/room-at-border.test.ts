import { expandGenrePack } from "@halvane/shared/content/packs/expand-pack";
import { FANTASY_PACK } from "@halvane/shared/content/packs/fantasy/pack";
import { SCI_FI_PACK } from "@halvane/shared/content/packs/sci-fi/pack";
import { isSameCell, mapIndex } from "@halvane/shared/maps/cells";
import { createMap } from "@halvane/shared/maps/create-map";
import { resizeMapOnGround } from "@halvane/shared/maps/resize-map";
import { contourTables } from "@halvane/shared/maps/terrain/contour-tables";
import { paintAutotile } from "@halvane/shared/maps/terrain/paint-autotile";
import type { GameMap } from "@halvane/shared/model/maps";
import { expect, it } from "vitest";
import { placeStampOnMap } from "./place-stamp-on-map";

const { mapStamps, tilesets } = expandGenrePack(FANTASY_PACK);
const kitchen = mapStamps.find(({ name }) => name === "Cottage Kitchen")!;
const tileset = tilesets.find(({ id }) => id === kitchen.tilesetId)!;
const { tiles: textures } = contourTables(tileset);
const { width, height } = kitchen;

it("keeps the walls at the borders that stay when a map becomes smaller", () => {
  const { maps, tilesets } = expandGenrePack(SCI_FI_PACK);
  const map = maps.find(({ name }) => name === "The Concourse")!;
  const deck = tilesets.find(({ id }) => id === map.tilesetId);
  const size = [map.width - 1, map.height - 1] as const;
  const smaller = resizeMapOnGround(map, ...size, "top-left", deck);
  const topRow = ({ layers }: GameMap) => layers.map(({ data }) => data.slice(0, size[0] - 1));
  expect(topRow(smaller)).toEqual(topRow(map));
});

it.each([
  ["on a map of its size", 0, 0],
  ["on a map that is then made smaller", 5, 0],
  ["on a map that is then made larger", 0, 5],
])("joins a room's walls like the terrain brush %s", (_where, before, after) => {
  const house = createMap("House", width + before, height + before, tileset.id);
  const placed = placeStampOnMap(house, kitchen, { x: 0, y: 0 }, mapStamps, tileset).map;
  const map = resizeMapOnGround(placed, width + after, height + after, "top-left", tileset);
  const details = map.layers.find(({ role }) => role === "details")!;
  for (let y = 0; y < height - 1; y += 1) {
    for (const x of [0, width - 1]) {
      const tileId = details.data[mapIndex(map, x, y)]!;
      const painted = paintAutotile(map, details.id, x, y, tileset.tiles[tileId]!, tileset);
      const piece = painted.find((cell) => isSameCell(cell, { x, y }))!.tileId;
      expect(textures[piece]!.phases![(y % 2) * 2 + (x % 2)]).toBe(tileId);
    }
  }
});
