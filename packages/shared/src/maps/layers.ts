import type { GameMap, TileLayer } from "../model/maps";
import { LAYER_ROLES, type LayerRole } from "../model/tilesets";
import { EMPTY_TILE } from "./cells";

/** A layer without a role is drawn as ground. */
export const roleOf = ({ role }: Pick<TileLayer, "role">): LayerRole => role ?? "ground";

/** As the game stacks them, the lowest first: by what they hold, and only then in the map's own order. */
export const layersFromBelow = ({ layers }: Pick<GameMap, "layers">): TileLayer[] =>
  LAYER_ROLES.flatMap((role) => layers.filter((layer) => roleOf(layer) === role));

type LayerStart = Partial<TileLayer> & Pick<TileLayer, "id" | "name">;

/** A layer with one tile everywhere, or with none. */
export function newLayer(
  { width, height }: Pick<GameMap, "width" | "height">,
  layer: LayerStart,
  tile = EMPTY_TILE,
): TileLayer {
  const data = new Array<number>(width * height).fill(tile);
  return { type: "tile", visible: true, locked: false, opacity: 1, data, ...layer };
}

/** Adds an empty layer on top; an id that is taken already changes nothing. */
export function addMapLayer(map: GameMap, layer: LayerStart): GameMap {
  if (map.layers.some((existing) => existing.id === layer.id)) return map;
  return { ...map, layers: [...map.layers, newLayer(map, layer)] };
}

/** A map always keeps at least one layer. */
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
