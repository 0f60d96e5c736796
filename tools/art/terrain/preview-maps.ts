import { createMap } from "@halvane/shared/maps/create-map";
import { DEFAULT_PROJECT_OPTIONS } from "@halvane/shared/model/project-options";
import { createProjectBundle } from "@halvane/shared/templates/new-project";
import { composeVerdantMap } from "@halvane/shared/templates/verdant-map";
import { writePreview } from "../drawing/shipped-picture";
import { mapPicture } from "./map-picture";

/**
 * `npx tsx tools/art/terrain/preview-maps.ts` shows what the composer makes of the tiles: the field of a new
 * project, and the sample game's places without their events. Words limit it to maps whose id holds one of them.
 */
const PLACES = [
  ["map-village", 40, 28, "village"],
  ["map-farmland", 42, 28, "outdoor"],
  ["map-forest", 42, 30, "forest"],
  ["map-graveyard", 38, 28, "graveyard"],
  ["map-catacombs", 42, 30, "dungeon"],
  ["map-warden-arena", 28, 20, "battle-arena"],
  ["map-ending", 24, 16, "village"],
  ["map-home", 18, 14, "interior"],
  ["map-shop", 18, 14, "interior"],
  ["map-healer", 18, 14, "interior"],
  ["map-forge", 18, 14, "interior"],
  ["map-meeting-hall", 18, 14, "interior"],
] as const;

const words = process.argv.slice(2);
const bundle = createProjectBundle({ ...DEFAULT_PROJECT_OPTIONS, template: "starter-assets" });
const places = PLACES.map(([id, width, height, tileset]) => {
  const map = createMap(id, width, height, `tileset-${tileset}`, id);
  composeVerdantMap(bundle, map);
  return map;
});

for (const map of [...bundle.maps, ...places]) {
  if (words.length > 0 && !words.some((word) => map.id.includes(word))) continue;
  console.log(writePreview(`maps/${map.id}`, mapPicture(map)));
}
