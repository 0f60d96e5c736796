import { createProjectBundle } from "@halvane/shared/content/new-project/new-project";
import { DEFAULT_PROJECT_OPTIONS } from "@halvane/shared/model/project-options";
import { expect, it } from "vitest";
import { useMapEditor } from "./map-editor-state";
import { terrainEntries } from "./palette/palette-entries";
import { compatibleStamps } from "./stamps/place-stamp";
import { shownName, stampGroups } from "./stamps/stamp-groups";

const starter = createProjectBundle(DEFAULT_PROJECT_OPTIONS);
const fantasy = createProjectBundle({ ...DEFAULT_PROJECT_OPTIONS, genrePackId: "fantasy" });
const stamps = compatibleStamps(starter, "tileset-village");
const furniture = compatibleStamps(fantasy, "tileset-fantasy-interior");

it.each([
  ["house", "Cottage"],
  ["home", "Cottage"],
  ["lake", "Pond cove"],
  ["water", "Pond cove"],
  ["sign", "Notice"],
  ["lamps", "Lantern"],
  ["bush", "Low thicket"],
  ["tree", "Oak"],
  ["pine", "Cypress"],
  ["stream", "Pond winding"],
  ["tombstone", "Grave"],
  ["weeds", "Ferns"],
  ["shelf", "Books"],
  ["shelves", "Books"],
])("searching the starter's stamps for %j finds %s", (search, name) => {
  expect(stampGroups(stamps, search).flatMap((group) => group.stamps.map(shownName))).toContain(name);
});

it.each([
  ["fireplace", "Hearth"],
  ["pub", "Tavern Room"],
  ["ale", "Barrel"],
])("searching the High Fantasy pack's rooms for %j finds %s", (search, name) => {
  expect(stampGroups(furniture, search).flatMap((group) => group.stamps.map(shownName))).toContain(name);
});

it.each([
  ["stream", "Water"],
  ["lawn", "Grass"],
  ["soil", "Dirt"],
])("searching the terrain brushes for %j finds %s", (search, name) => {
  const filter = { ...useMapEditor.getState(), recentTileIds: [], search };
  const outdoor = starter.tilesets.find(({ id }) => id === "tileset-village")!;
  expect(terrainEntries(outdoor, filter, -1).map(({ label }) => label)).toContain(name);
});
