import { createProjectBundle } from "@halvane/shared/content/new-project/new-project";
import { composeVerdantMap } from "@halvane/shared/content/new-project/verdant-map";
import { createMap } from "@halvane/shared/maps/create-map";
import type { GameMap } from "@halvane/shared/model/maps";
import { DEFAULT_PROJECT_OPTIONS } from "@halvane/shared/model/project-options";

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

/** The field of a new project, and the sample game's places without their events. */
export function composedMaps(): GameMap[] {
  const bundle = createProjectBundle({ ...DEFAULT_PROJECT_OPTIONS, template: "starter-assets" });
  const places = PLACES.map(([id, width, height, tileset]) => {
    const map = createMap(id, width, height, `tileset-${tileset}`, id);
    composeVerdantMap(bundle, map);
    return map;
  });
  return [...bundle.maps, ...places];
}
