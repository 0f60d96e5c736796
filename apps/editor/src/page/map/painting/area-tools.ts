import { setMapTiles } from "@halvane/shared/maps/cell-edits";
import { type Cell, copyCells, EMPTY_TILE, mapIndex } from "@halvane/shared/maps/cells";
import { floodFillRegion, type TileMatcher } from "@halvane/shared/maps/flood-fill";
import {
  type CellRect,
  linePoints,
  rectanglePoints,
  regionFromCorners,
} from "@halvane/shared/maps/map-points";
import { clampRegion } from "@halvane/shared/maps/regions";
import { isContourTerrain } from "@halvane/shared/maps/terrain/contour-tables";
import { groundsOf } from "@halvane/shared/maps/terrain/grounds";
import { tilesetLookup } from "@halvane/shared/maps/tileset-lookup";
import type { GameMap } from "@halvane/shared/model/maps";
import type { Tileset } from "@halvane/shared/model/tilesets";
import { changeTiles, tilesetOf } from "./edit-active-map";

interface TilePaint {
  layerId: string;
  tileId: number;
}

export function drawLine(start: Cell, end: Cell, { layerId, tileId }: TilePaint): void {
  const edits = linePoints(start.x, start.y, end.x, end.y).map((cell) => ({ ...cell, tileId }));
  changeTiles("Draw line", (map) => setMapTiles(map, layerId, edits));
}

export function drawRectangle(start: Cell, end: Cell, filled: boolean, paint: TilePaint): void {
  const rect = regionFromCorners(start.x, start.y, end.x, end.y);
  changeTiles("Paint rectangle", (map) => {
    if (filled) return fillRectangle(map, rect, paint);
    const edits = rectanglePoints(rect, false).map((cell) => ({ ...cell, tileId: paint.tileId }));
    return setMapTiles(map, paint.layerId, edits);
  });
}

/** Writes whole rows: a large map has millions of cells. */
function fillRectangle(map: GameMap, rect: CellRect, { layerId, tileId }: TilePaint): GameMap {
  const area = clampRegion(map, rect);
  const layer = map.layers.find((candidate) => candidate.id === layerId);
  if (!area || !layer || layer.locked) return map;
  const data = copyCells(layer.data, map.width * map.height, EMPTY_TILE);
  for (let row = area.y; row < area.y + area.height; row += 1) {
    const start = mapIndex(map, area.x, row);
    data.fill(tileId, start, start + area.width);
  }
  return {
    ...map,
    layers: map.layers.map((candidate) => (candidate === layer ? { ...layer, data } : candidate)),
  };
}

export function fill(cell: Cell, tolerance: number, { layerId, tileId }: TilePaint): void {
  changeTiles("Fill map", (map) => {
    const tileset = tilesetOf(map);
    const matcher = tileset && groundMatcher(tileset, tolerance);
    return floodFillRegion(map, layerId, cell.x, cell.y, tileId, tolerance, matcher);
  });
}

/**
 * Makes a fill treat all tiles of a ground as one. A ground consists of several tiles, and of hundreds if it has
 * edges.
 */
function groundMatcher(tileset: Tileset, tolerance: number): TileMatcher {
  const { tiles } = tilesetLookup(tileset);
  const grounds = groundsOf(tileset);
  return (tileId, startId) => {
    const start = tiles[startId];
    if (start && grounds[tileId] === grounds[startId]) return true;
    return !isContourTerrain(start) && Math.abs(tileId - startId) <= tolerance;
  };
}
