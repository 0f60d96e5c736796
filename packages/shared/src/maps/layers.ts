import type { GameMap, TileLayer } from "../model/maps";
import { LAYER_ROLES, type LayerRole } from "../model/tilesets";
import { EMPTY_TILE } from "./cells";

/** A layer without a role is drawn as ground. */
export const roleOf = ({ role }: Pick<TileLayer, "role">): LayerRole => role ?? "ground";

/** As the game stacks them, the lowest first: by what they hold, and only then in the map's own order. */
export const layersFromBelow = ({ layers }: Pick<GameMap, "layers">): TileLayer[] =>
  LAYER_ROLES.flatMap((role) => layers.filter((layer) => roleOf(layer) === role));

/** Adds an empty layer on top; an id that is taken already changes nothing. */
export function addMapLayer(
  map: GameMap,
  layer: Partial<TileLayer> & Pick<TileLayer, "id" | "name">,
): GameMap {
  if (map.layers.some((existing) => existing.id === layer.id)) return map;
  const added: TileLayer = {
    type: "tile",
    visible: true,
    locked: false,
    opacity: 1,
    data: new Array<number>(map.width * map.height).fill(EMPTY_TILE),
    ...layer,
  };
  return { ...map, layers: [...map.layers, added] };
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
