import { PROJECT_SCHEMA_VERSION } from "../model/engine";
import type { GameMap } from "../model/maps";
import { createId } from "../model/record-ids";

/** A new field map: grass-to-be (tile 0) everywhere, with an empty layer for details above it. */
export function createMap(
  name: string,
  width = 30,
  height = 20,
  tilesetId = "tileset-basic",
  id = createId("map"),
  tileSize = { width: 16, height: 16 },
): GameMap {
  const cellCount = width * height;
  return {
    schemaVersion: PROJECT_SCHEMA_VERSION,
    id,
    name,
    folder: "",
    template: "field",
    width,
    height,
    tileWidth: tileSize.width,
    tileHeight: tileSize.height,
    tilesetId,
    backgroundColor: "#10151f",
    combatMode: "inherit",
    weather: { kind: "none", intensity: 0.5 },
    lighting: {
      ambientColor: "#000000",
      ambientOpacity: 0,
      darkness: 0,
      playerLightRadius: 0,
      playerLightColor: "#ffe2b0",
      followTimeOfDay: true,
    },
    encounterSteps: 0,
    encounters: [],
    encounterFreeRegionIds: [],
    parallaxLayers: [],
    roofRegions: [],
    layers: [
      {
        id: "layer-ground",
        name: "Ground",
        type: "tile",
        role: "ground",
        visible: true,
        locked: false,
        opacity: 1,
        data: new Array<number>(cellCount).fill(0),
      },
      {
        id: "layer-details",
        name: "Details",
        type: "tile",
        role: "details",
        visible: true,
        locked: false,
        opacity: 1,
        data: new Array<number>(cellCount).fill(-1),
      },
    ],
    collision: new Array<boolean>(cellCount).fill(false),
    regions: new Array<number>(cellCount).fill(0),
    events: [],
    tags: [],
  };
}
