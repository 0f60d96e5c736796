import { mapIndex } from "../../../maps/cells";
import { createMap } from "../../../maps/create-map";
import { newLayer } from "../../../maps/layers";
import type { GameMap } from "../../../model/maps";
import type { LayerRole } from "../../../model/tilesets";

/** Tile size of the starter tilesets. */
const TILE = 32;
const OPEN_DOOR = 42;

/** An empty map of the sample game: clear weather, daylight, and only ground. */
export function createVisualMap(
  id: string,
  name: string,
  width: number,
  height: number,
  tilesetId: string,
  template: GameMap["template"],
  groundTile = 0,
): GameMap {
  const map = createMap(name, width, height, tilesetId, id, { width: TILE, height: TILE });
  return {
    ...map,
    folder: template === "interior" || template === "house" ? "Interiors" : "World",
    template,
    layers: [
      newLayer(map, { id: "layer-ground", name: "Ground", role: "ground" }, groundTile),
      newLayer(map, { id: "layer-details", name: "Objects", role: "details" }),
      newLayer(map, { id: "layer-foreground", name: "Foreground", role: "foreground" }),
    ],
    tags: ["sample", "starter-art", `lighting:${template}`],
  };
}

/** Sets one tile, in place. Without `collision`, the cell's collision doesn't change. */
export function setTile(
  map: GameMap,
  role: LayerRole,
  x: number,
  y: number,
  tileId: number,
  collision?: boolean,
): void {
  const layer = map.layers.find((candidate) => candidate.role === role);
  const index = mapIndex(map, x, y);
  if (!layer || index < 0) return;
  layer.data[index] = tileId;
  if (collision !== undefined) map.collision[index] = collision;
}

export function paintRectangle(
  map: GameMap,
  role: LayerRole,
  left: number,
  top: number,
  width: number,
  height: number,
  tileId: number,
  collision?: boolean,
): void {
  for (let y = top; y < top + height; y++) {
    for (let x = left; x < left + width; x++) setTile(map, role, x, y, tileId, collision);
  }
}

export function addBoundary(map: GameMap, tileId: number, role: LayerRole = "details"): void {
  const { width, height } = map;
  for (const y of [0, height - 1]) paintRectangle(map, role, 0, y, width, 1, tileId, true);
  for (const x of [0, width - 1]) paintRectangle(map, role, x, 1, 1, height - 2, tileId, true);
}

/** Paints walls with a door in the middle, and a roof that is one cell wider on each side. */
export function createBuilding(
  map: GameMap,
  x: number,
  y: number,
  width: number,
  wallTile: number,
  roofTile: number,
): void {
  const door = x + Math.floor(width / 2);
  paintRectangle(map, "details", x, y + 2, width, 3, wallTile, true);
  paintRectangle(map, "foreground", x - 1, y, width + 2, 3, roofTile);
  setTile(map, "details", door, y + 4, OPEN_DOOR, false);
  setTile(map, "foreground", door, y + 2, -1);
}
