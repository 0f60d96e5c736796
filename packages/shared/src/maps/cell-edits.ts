/*
 * Edits maps without changing them: a result is a new map that shares its untouched lists with the
 * old one. The functions for tiles, collision and regions drop the edits outside the map, copy the
 * affected list once and write to the copy by cell index. The single-cell versions pass them a
 * list of one edit. If no edit lies on the map, the same map object is returned.
 */
import type { MapEvent } from "../model/map-events";
import type { GameMap } from "../model/maps";
import { boundRegion, type Cell, copyCells, EMPTY_TILE, mapIndex, NO_REGION } from "./cells";

export interface TileEdit extends Cell {
  tileId: number;
}

export interface CollisionEdit extends Cell {
  blocked: boolean;
}

export interface RegionEdit extends Cell {
  regionId: number;
}

export function setMapTile(map: GameMap, layerId: string, x: number, y: number, tileId: number): GameMap {
  return setMapTiles(map, layerId, [{ x, y, tileId }]);
}

/** Writes many cells with a single copy of the layer. Cells outside the map and locked layers don't change. */
export function setMapTiles(map: GameMap, layerId: string, edits: readonly TileEdit[]): GameMap {
  const onMap = editsOnMap(map, edits);
  if (onMap.length === 0) return map;
  return {
    ...map,
    layers: map.layers.map((layer) => {
      // If the layer is locked or its id is unknown, the result is still a new map object, but
      // with the old layer objects.
      if (layer.id !== layerId || layer.locked) return layer;
      const data = copyCells(layer.data, map.width * map.height, EMPTY_TILE);
      // Edits are written in order, so the last one for a cell wins. On a map 10 cells wide, x 3
      // and y 2 give index 23.
      for (const edit of onMap) data[mapIndex(map, edit.x, edit.y)] = edit.tileId;
      return { ...layer, data };
    }),
  };
}

export function setMapCollision(map: GameMap, x: number, y: number, blocked: boolean): GameMap {
  return setMapCollisions(map, [{ x, y, blocked }]);
}

export function setMapCollisions(map: GameMap, edits: readonly CollisionEdit[]): GameMap {
  const onMap = editsOnMap(map, edits);
  if (onMap.length === 0) return map;
  const collision = copyCells(map.collision, map.width * map.height, false);
  for (const edit of onMap) collision[mapIndex(map, edit.x, edit.y)] = edit.blocked;
  return { ...map, collision };
}

export function paintMapRegion(map: GameMap, x: number, y: number, regionId: number): GameMap {
  return paintMapRegions(map, [{ x, y, regionId }]);
}

/** Paints regions. Ids are truncated and clamped to 0–255. If nothing changes, the same map is returned. */
export function paintMapRegions(map: GameMap, edits: readonly RegionEdit[]): GameMap {
  // Ids are bounded before the comparison: 300.7 becomes 255, which is no change for a cell that
  // already has 255. Missing cells count as NO_REGION, so painting 0 there changes nothing.
  const changes = editsOnMap(map, edits)
    .map(({ x, y, regionId }) => ({
      index: mapIndex(map, x, y),
      regionId: boundRegion(regionId),
    }))
    .filter(({ index, regionId }) => (map.regions[index] ?? NO_REGION) !== regionId);
  if (changes.length === 0) return map;
  const regions = copyCells(map.regions, map.width * map.height, NO_REGION);
  for (const change of changes) regions[change.index] = change.regionId;
  return { ...map, regions };
}

/**
 * Unlike the cell functions, which skip edits that don't fit, this throws if the event is past the
 * right or bottom edge or if its id is taken.
 */
export function addMapEvent(map: GameMap, event: MapEvent): GameMap {
  if (event.x >= map.width || event.y >= map.height) {
    throw new RangeError("The event position is outside the map.");
  }
  if (map.events.some((existing) => existing.id === event.id)) {
    throw new Error(`An event with identifier "${event.id}" already exists.`);
  }
  return { ...map, events: [...map.events, event] };
}

/**
 * Keeps the order of the edits, on which the last-one-wins rule depends. Without this filter, an
 * edit outside the map would be written to index -1.
 */
export function editsOnMap<E extends Cell>(map: GameMap, edits: readonly E[]): readonly E[] {
  return edits.filter((edit) => mapIndex(map, edit.x, edit.y) >= 0);
}
