import type { GameMap, TileLayer } from "../model/maps";
import { LAYER_ROLES, type LayerRole } from "../model/tilesets";
import { EMPTY_TILE } from "./cells";

/** The layer's role. The default is ground. */
export const roleOf = ({ role }: Pick<TileLayer, "role">): LayerRole => role ?? "ground";

/** The layers in drawing order, lowest first: sorted by role, then as listed in the map. */
export const layersFromBelow = ({ layers }: Pick<GameMap, "layers">): TileLayer[] =>
  LAYER_ROLES.flatMap((role) => layers.filter((layer) => roleOf(layer) === role));

/**
 * The first layer with the role that isn't translucent, like snow or shadows. A stamp's tiles go there unless it's locked
 * or other tiles are in the way.
 */
export function firstLayer({ layers }: Pick<GameMap, "layers">, role: LayerRole): TileLayer | undefined {
  const withRole = layers.filter((layer) => layer.role === role);
  return withRole.find(({ opacity }) => opacity === 1) ?? withRole[0];
}

type LayerStart = Partial<TileLayer> & Pick<TileLayer, "id" | "name">;

/** Creates a layer with one tile in every cell, or an empty one. */
export function newLayer(
  { width, height }: Pick<GameMap, "width" | "height">,
  layer: LayerStart,
  tile = EMPTY_TILE,
): TileLayer {
  const data = new Array<number>(width * height).fill(tile);
  return { type: "tile", visible: true, locked: false, opacity: 1, data, ...layer };
}

/** Adds an empty layer above those with the same role. If the id is already used, the map doesn't change. */
export function addMapLayer(map: GameMap, layer: LayerStart): GameMap {
  if (map.layers.some((existing) => existing.id === layer.id)) return map;
  return { ...map, layers: [...map.layers, newLayer(map, layer)] };
}

/** Deletes a layer, except if it's the map's only one. */
export function removeMapLayer(map: GameMap, layerId: string): GameMap {
  if (map.layers.length <= 1) return map;
  const layers = map.layers.filter((layer) => layer.id !== layerId);
  return layers.length === map.layers.length || layers.length === 0 ? map : { ...map, layers };
}

export function renameMapLayer(map: GameMap, layerId: string, name: string): GameMap {
  const trimmed = name.trim();
  if (!trimmed) return map;
  const layers = map.layers.map((layer) => (layer.id === layerId ? { ...layer, name: trimmed } : layer));
  return { ...map, layers };
}

export function reorderMapLayer(map: GameMap, layerId: string, toIndex: number): GameMap {
  const from = map.layers.findIndex((layer) => layer.id === layerId);
  const to = Math.min(map.layers.length - 1, Math.max(0, toIndex));
  if (from < 0 || from === to) return map;
  const layers = map.layers.slice();
  layers.splice(to, 0, ...layers.splice(from, 1));
  return { ...map, layers };
}
