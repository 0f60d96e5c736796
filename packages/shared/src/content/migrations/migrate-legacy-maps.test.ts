/*
 * Tests the choice of a tileset by template and name, then the whole migration on an old sample
 * project, and finally the recognition of the palette.
 */
import { expect, it } from "vitest";
import type { GameMap } from "../../model/maps";
import { createOldSample } from "./fixtures/old-sample";
import { convertLegacyTileId, hasLegacyBasicTileset, targetTilesetId } from "./legacy-palette";
import { migrateLegacyMaps } from "./migrate-legacy-maps";

// The order of the destinations decides: "Home" beats the cave template because the interior entry
// comes first, and "Dinner Hall" matches because "dinner" contains "inn".
it.each<[GameMap["template"], string, string]>([
  ["custom", "Dinner Hall", "interior"],
  ["cave", "Home", "interior"],
  ["field", "Battle Forest", "battle-arena"],
  ["cutscene", "Old Town", "village"],
  ["custom", "Graveyard ruins", "graveyard"],
  ["field", "Meadow", "outdoor"],
])("moves a %s map named %s to the %s tileset", (template, name, word) => {
  expect(targetTilesetId({ template, name })).toBe(`tileset-${word}`);
});

it("converts the tiles of maps, stamps and events to the new tileset, and removes the palette", () => {
  const project = createOldSample();
  const [map] = project.maps;
  const grounds = [...map!.layers[0]!.data];
  // The palette has ids 0 to 7, so 9 has no counterpart and must become 0.
  grounds[0] = 9;
  map!.layers[0]!.data = [...grounds];
  migrateLegacyMaps(project, []);
  expect(map).toMatchObject({ tilesetId: "tileset-outdoor", tileWidth: 32, tileHeight: 32 });
  expect(map!.layers[0]!.data).toEqual(grounds.map((id) => convertLegacyTileId(id, "tileset-outdoor")));
  expect(map!.layers[0]!.data[0]).toBe(0);
  // Negative ids pass through the conversion unchanged.
  expect(map!.layers[1]!.data).toContain(-1);
  const stamp = project.mapStamps.at(-1)!;
  expect(stamp).toMatchObject({ tilesetId: "tileset-outdoor", cells: [{ tileId: 23 }, { tileId: 24 }] });
  expect(stamp.events[0]!.pages[0]!.commands[0]).toMatchObject({ tileId: 51 });
  expect(project.tilesets).toHaveLength(9);
});

it("keeps a palette that the author has changed", () => {
  const { tilesets } = createOldSample();
  expect(hasLegacyBasicTileset(tilesets)).toBe(true);
  // The name at each index is compared, so one renamed tile is enough.
  tilesets[0]!.tiles[3]!.name = "Brick Wall";
  expect(hasLegacyBasicTileset(tilesets)).toBe(false);
});
