import { packTilesetPlans } from "@halvane/shared/content/packs/planning/world";
import { PACKS } from "@halvane/shared/content/packs/registry";
import { createStarterTilesets } from "@halvane/shared/content/starter/tilesets/starter-tilesets";
import { expect, it } from "vitest";
import { useMapEditor } from "../map-editor-state";
import { terrainEntries } from "./palette-entries";
import { changesWhenPainted, joinsByBrushOnly, terrainBrushes } from "./terrain-brushes";

it("lists each ground of the packs once, by name, and uses its piece without edges", () => {
  for (const pack of PACKS) {
    for (const { tileset, spec } of packTilesetPlans(pack).values()) {
      const brushes = terrainBrushes(tileset);
      const grounds = spec.materials.map(({ name }) => name);
      const labels = brushes.map(({ label }) => label);
      expect(grounds).toEqual(expect.arrayContaining(labels));
      expect(new Set(labels).size).toBe(labels.length);
      expect(brushes.every(({ tile }) => tile.autotileMask === 255)).toBe(true);
    }
  }
});

const outdoor = createStarterTilesets()[0]!;
const filter = { ...useMapEditor.getState(), recentTileIds: [] };
const tileNamed = (name: string) => outdoor.tiles.find((tile) => tile.name === name)!.id;

it.each([
  ["a brush", "Material dirt 2", ["Dirt"], 5],
  ["a piece with an edge", "Rounded water on grass 2 · 0", ["Water"], 5],
  ["a tile that no brush paints", "Material wood 3", ["Material wood 3"], 6],
])("the terrain tool selects the brush of the chosen tile: %s", (_, chosen, marked, count) => {
  const entries = terrainEntries(outdoor, filter, tileNamed(chosen));
  expect(entries.filter((entry) => entry.chosen).map(({ label }) => label)).toEqual(marked);
  expect(entries).toHaveLength(count);
});

it("lists the floor next to the walls, for carving rooms, whichever tile is selected", () => {
  const fantasy = PACKS.find(({ id }) => id === "fantasy")!;
  const tilesets = [...packTilesetPlans(fantasy).values()].map(({ tileset }) => tileset);
  const crypt = tilesets.find(({ name }) => name === "Crypt and Catacombs")!;
  const [wall] = terrainBrushes(crypt);
  const spikes = crypt.tiles.find(({ name }) => name === "Spike Trap")!;
  const labels = (selected: number, search = "") =>
    terrainEntries(crypt, { ...filter, search }, selected).map(({ label }) => label);
  expect(labels(wall!.tile.id)).toEqual(["Crypt Floor", "Crypt Wall"]);
  expect(labels(spikes.id)).toEqual(["Spike Trap", "Crypt Floor", "Crypt Wall"]);
  expect(labels(spikes.id, "floor")).toEqual(["Crypt Floor"]);
});

it("keeps the order of the brushes when a different one is selected", () => {
  const opened = { ...filter, chosenTileId: tileNamed("Material wood 3") };
  const listed = (chosen: string) =>
    terrainEntries(outdoor, filter, tileNamed(chosen), opened).map(({ label }) => label);
  expect(listed("Material dirt 2")).toEqual(listed("Material wood 3"));
});

it.each([
  ["Dirt Path Autotile 1", true],
  ["Rounded water on grass 2 · 0", false],
  ["Material wood 3", false],
])("tells whether only the terrain tool joins a tile: %s", (name, joins) => {
  expect(joinsByBrushOnly(outdoor.tiles[tileNamed(name)]!)).toBe(joins);
});

it.each([
  ["Rounded water on grass 2 · 0", true],
  ["Rounded water on grass 255 · 0", false],
  ["Dirt Path Autotile 1", false],
])("tells whether painting replaces the selected piece with a different one: %s", (name, changes) => {
  expect(changesWhenPainted(outdoor.tiles[tileNamed(name)]!)).toBe(changes);
});
