import { expandGenrePack } from "@halvane/shared/content/packs/expand-pack";
import { FANTASY_PACK } from "@halvane/shared/content/packs/fantasy/pack";
import { MODERN_PACK } from "@halvane/shared/content/packs/modern/pack";
import { createStarterMapStamps } from "@halvane/shared/content/starter/tilesets/starter-stamps";
import { createStarterTilesets } from "@halvane/shared/content/starter/tilesets/starter-tilesets";
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { createMap } from "@halvane/shared/maps/create-map";
import { placeMapStamp } from "@halvane/shared/maps/stamp-placement";
import type { GameMap } from "@halvane/shared/model/maps";
import type { Tileset } from "@halvane/shared/model/tilesets";
import { expect, it } from "vitest";
import { createDefaultEvent } from "./default-event";

const { maps, tilesets } = createSmallProject();
const [floor] = tilesets[0]!.tiles;
const NAMES = { ".": "Floor", c: "Shop counter 1", C: "Shop counter 5", "#": "Stone Wall" };
const MARKS = Object.keys(NAMES);
const tileset: Tileset = {
  ...tilesets[0]!,
  tiles: Object.values(NAMES).map((name, id) => ({ ...floor!, id, name })),
};

/** A map of one column, listed from the top. Capital letters and walls block characters. */
function column(cells: string): GameMap {
  const [map] = maps;
  return {
    ...map!,
    width: 1,
    height: cells.length,
    layers: [{ ...map!.layers[0]!, data: [...cells].map((cell) => MARKS.indexOf(cell)) }],
    collision: [...cells].map((cell) => cell === "C" || cell === "#"),
  };
}

it.each([
  ["in the open", "....", 1.25],
  ["at a counter", ".C..", 2.25],
  ["a step behind the counter's top", ".cC.", 3.25],
  ["in front of a stall", ".Cc.", 2.25],
  ["beside the open part of a stall", ".cc.", 1.25],
  ["at a wall", ".#..", 1.25],
  ["before a counter at a wall", ".cC#", 1.25],
])("%s, a new event has an interaction range of %s", (_where, cells, range) => {
  expect(createDefaultEvent(column(cells), { x: 0, y: 0 }, tileset).interactionRange).toBe(range);
});

it("players only reach a card at the front edge of a table from beside it", () => {
  expect(createDefaultEvent(column(".CC."), { x: 0, y: 2 }, tileset).interactionRange).toBe(1.25);
});

it("players only reach a card at the end of a long table from beside it", () => {
  const row = { ...column("CCC."), width: 4, height: 1 };
  expect(createDefaultEvent(row, { x: 0, y: 0 }, tileset).interactionRange).toBe(1.25);
});

it("gives the General Store's shopkeeper the same reach across the counter", () => {
  const { mapStamps, tilesets: drawn } = expandGenrePack(FANTASY_PACK);
  const store = mapStamps.find(({ name }) => name === "General Store")!;
  const { map } = placeMapStamp(createMap("Store", store.width, store.height, store.tilesetId), store, 0, 0);
  const keeper = map.events.find(({ name }) => name === "Shopkeeper")!;
  const own = drawn.find(({ id }) => id === store.tilesetId);
  expect(keeper.interactionRange).toBe(createDefaultEvent(map, keeper, own).interactionRange);
});

it.each([
  ["Checkout", MODERN_PACK],
  ["Kitchen Worktop", MODERN_PACK],
  ["Smith Workbench", FANTASY_PACK],
])("players reach a new event across the %s", (name, pack) => {
  const { mapStamps, tilesets: drawn } = expandGenrePack(pack);
  const counter = mapStamps.find((stamp) => stamp.name === name)!;
  const { map } = placeMapStamp(createMap("Shop", 5, 5, counter.tilesetId), counter, 1, 1);
  const own = drawn.find(({ id }) => id === counter.tilesetId);
  expect(createDefaultEvent(map, { x: 2, y: 0 }, own).interactionRange).toBe(3.25);
});

it.each(["Market produce", "Rations stall"])('players reach a new merchant in the stall "%s"', (name) => {
  const stall = createStarterMapStamps().find((stamp) => stamp.name === name)!;
  const { map } = placeMapStamp(createMap("Market", 5, 5, stall.tilesetId), stall, 1, 1);
  const own = createStarterTilesets().find(({ id }) => id === stall.tilesetId);
  expect(createDefaultEvent(map, { x: 2, y: 2 }, own).interactionRange).toBe(2.25);
});
