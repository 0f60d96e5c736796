/*
 * Builds a new field map in memory from a name and a size. The schema supplies the optional
 * settings through its own defaults, and the layer helper supplies the two tile lists, so that
 * every per-cell list starts with width × height entries.
 */
import { PROJECT_SCHEMA_VERSION } from "../model/engine";
import { type GameMap, MapSchema } from "../model/maps";
import { createId } from "../model/record-ids";
import { newLayer } from "./layers";

/** The defaults of a map's optional settings. */
const usualFields = MapSchema.pick({
  folder: true,
  weather: true,
  lighting: true,
  encounterSteps: true,
  encounters: true,
  encounterFreeRegionIds: true,
  parallaxLayers: true,
  roofRegions: true,
  tags: true,
});

/** Creates a field map: the ground layer has tile 0 everywhere, and the details layer above is empty. */
export function createMap(
  name: string,
  width = 30,
  height = 20,
  tilesetId = "tileset-basic",
  id = createId("map"),
  tileSize = { width: 16, height: 16 },
): GameMap {
  // Collision and regions must have as many entries as each layer has tiles, since all of them use
  // the same cell index. The default 30 × 20 gives 600.
  const cellCount = width * height;
  return {
    ...usualFields.parse({}),
    schemaVersion: PROJECT_SCHEMA_VERSION,
    id,
    name,
    template: "field",
    width,
    height,
    tileWidth: tileSize.width,
    tileHeight: tileSize.height,
    tilesetId,
    backgroundColor: "#10151f",
    combatMode: "inherit",
    layers: [
      newLayer({ width, height }, { id: "layer-ground", name: "Ground", role: "ground" }, 0),
      newLayer({ width, height }, { id: "layer-details", name: "Details", role: "details" }),
    ],
    collision: new Array<boolean>(cellCount).fill(false),
    regions: new Array<number>(cellCount).fill(0),
    events: [],
  };
}
