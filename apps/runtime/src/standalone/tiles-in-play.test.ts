import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import type { EventCommand } from "@halvane/shared/model/commands";
import { expect, it } from "vitest";
import { withTilesInPlay } from "./tiles-in-play";

it("keeps the tiles that maps, moving tiles and events show", () => {
  const project = createSmallProject();
  const [map, house] = project.maps;
  const tile = (id: number) => ({ ...project.tilesets[0]!.tiles[0]!, id });
  const tiles = Array.from({ length: 12 }, (_, id) => tile(id));
  tiles[3]!.animation = { frameTileIds: [3, 7], frameDurationMs: 100 };
  tiles[8]!.animation = { frameTileIds: [8, 10], frameDurationMs: 100 };
  const tileset = { ...project.tilesets[0]!, tiles };
  for (const { layers } of [map!, house!]) for (const layer of layers) layer.data.fill(-1);
  map!.layers[0]!.data[5] = 3;
  const putTile: EventCommand = { type: "changeMapTile", layerId: "ground", x: 1, y: 1, tileId: 5 };
  project.commonEvents[0]!.commands = [{ type: "loop", commands: [putTile], maximumIterations: 2 }];

  const idsKept = () => withTilesInPlay(tileset, project).tiles.map(({ id }) => id);
  expect(idsKept()).toEqual([3, 5, 7]);
  map!.tilesetId = "tileset-other";
  project.commonEvents = [];
  expect(idsKept()).toEqual([0]);
});
