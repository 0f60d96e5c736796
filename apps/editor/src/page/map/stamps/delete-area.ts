import { EMPTY_TILE, isAtEdge, mapIndex } from "@halvane/shared/maps/cells";
import { updateCollisionForTiles } from "@halvane/shared/maps/collision-for-tiles";
import type { CellRect } from "@halvane/shared/maps/map-points";
import { MapStroke } from "@halvane/shared/maps/map-stroke";
import { clearMapRegion } from "@halvane/shared/maps/regions";
import { retileContourChanges } from "@halvane/shared/maps/terrain/contour-retiling";
import { joinErased } from "@halvane/shared/maps/terrain/join-erased";
import type { MapStamp } from "@halvane/shared/model/map-stamps";
import type { GameMap } from "@halvane/shared/model/maps";
import type { Tileset } from "@halvane/shared/model/tilesets";
import {
  cellsAtEdges,
  isInside,
  type PlacedStamp,
  placedStamps,
  stampFilling,
  withoutRows,
} from "./placed-stamps";
import { isBlocked, isBridge, type StampedCells, tilesByCell } from "./stamp-collision";

/**
 * Deletes what is in an area. If a tree or a piece of furniture fills exactly this area, only this is deleted, not the
 * wall behind it. Otherwise, everything is deleted except the parts of trees and furniture that reach into the area
 * from outside. If there is nothing else, these parts are deleted.
 */
export function deleteArea(
  map: GameMap,
  area: CellRect,
  stamps: readonly MapStamp[],
  tileset: Tileset,
): GameMap {
  const placed = placedStamps(map, area, stamps);
  const single = stampFilling(map, area, placed);
  if (single) {
    // On supplied maps, the roofs of houses and the pillars of arches block the way too. The map's edge stays blocked.
    const tiles = single.tiles.map((tile) => ({
      ...tile,
      blocks: tile.blocks || (map.collision[tile.index]! && !isAtEdge(map, tile)),
    }));
    const others = placed.filter((other) => other !== single);
    return withoutStamps(map, [{ ...single, tiles }], others, tileset);
  }
  const halves = withoutRows(placed).filter((stamp) => !isInside(area, stamp));
  const spared = tilesByCell(halves);
  const others = clearMapRegion(
    map,
    area,
    ({ id }, index) => spared.get(index)?.some(({ layerId }) => layerId === id) ?? false,
  );
  const hasOthers = others.layers.some((layer, depth) => layer !== map.layers[depth]);
  const cleared = hasOthers ? others : clearMapRegion(map, area);
  const retiled = retileContourChanges(map, cleared, tileset, (cells) => cells);
  const joined = withNewEnds(map, retiled, area, tileset);
  const marked = updateCollisionForTiles(map, joined, tileset);
  if (!hasOthers) return marked;
  const deleted = tilesByCell(placed.filter((stamp) => !halves.includes(stamp)));
  return withCollisionOf(spared, deleted, map, marked, tileset);
}

/** Gives the walls and rugs at the edges of a deleted area new ends. */
function withNewEnds(before: GameMap, after: GameMap, area: CellRect, tileset: Tileset): GameMap {
  const stroke = new MapStroke(after, tileset);
  const edges = [...cellsAtEdges(area, 1)].filter(({ x, y }) => mapIndex(after, x, y) >= 0);
  for (const [depth, { id, data }] of after.layers.entries()) {
    const erased = edges.flatMap((cell) => {
      const index = mapIndex(after, cell.x, cell.y);
      const tileId = before.layers[depth]!.data[index] ?? EMPTY_TILE;
      return data[index] === EMPTY_TILE && tileId >= 0 ? { ...cell, tileId } : [];
    });
    joinErased(stroke, id, erased, tileset);
  }
  return stroke.map;
}

/** Deletes some of the placed stamps. Their cells stay blocked where something else blocks them. */
export function withoutStamps(
  map: GameMap,
  deleted: readonly PlacedStamp[],
  placed: readonly PlacedStamp[],
  tileset: Tileset,
): GameMap {
  const stroke = new MapStroke(map);
  const tiles = deleted.flatMap((stamp) => stamp.tiles);
  for (const { layerId, x, y } of tiles) stroke.paintTiles(layerId, [{ x, y, tileId: EMPTY_TILE }]);
  const others = tilesByCell(placed.filter((other) => !deleted.includes(other)));
  const marked = tiles.filter(({ tileId, blocks }) => blocks || isBridge(tileId, tileset));
  stroke.paintCollision(
    marked.map(({ x, y, index }) => {
      return { x, y, blocked: isBlocked(stroke.map, index, others.get(index), tileset) };
    }),
  );
  return stroke.map;
}

/** Corrects the cells of spared stamps where something else was deleted. A tree's shadow must not block an open cell. */
function withCollisionOf(
  spared: StampedCells,
  deleted: StampedCells,
  before: GameMap,
  after: GameMap,
  tileset: Tileset,
): GameMap {
  const stroke = new MapStroke(after);
  for (const [index, tiles] of spared) {
    const wasBlocking = deleted.get(index)?.some(({ blocks }) => blocks);
    const isDecided = wasBlocking || tiles.some(({ blocks }) => blocks);
    if (before.collision[index] ? !isDecided : !after.collision[index]) continue;
    const blocked = isBlocked(after, index, tiles, tileset);
    const { x, y } = tiles[0]!;
    if (after.collision[index] !== blocked) stroke.paintCollision([{ x, y, blocked }]);
  }
  return stroke.map;
}
