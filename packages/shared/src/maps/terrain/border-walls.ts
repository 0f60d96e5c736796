import type { GameMap } from "../../model/maps";
import type { Tileset } from "../../model/tilesets";
import type { TileEdit } from "../cell-edits";
import { type Cell, EMPTY_TILE, mapIndex } from "../cells";
import { type CellRect, contains, rectanglePoints } from "../map-points";
import { tilesetLookup } from "../tileset-lookup";
import { chooseVariant, type NeighbourQuery, neighbourMask, normalizeMask } from "./autotile-masks";
import { contourTables, isContourTerrain } from "./contour-tables";

/**
 * Returns the tile, or for a wall at the map's border the piece that continues beyond it, as after the terrain brush.
 * Otherwise, players would see a strip of floor outside the house. Walls end at the bottom border, because the front wall
 * has a door.
 */
export function continuedWall(
  tileId: number,
  cell: Cell,
  { width }: Pick<GameMap, "width">,
  tileset: Tileset,
): number {
  const isOutside: NeighbourQuery["connects"] = (x, y) => x < 0 || x >= width || y < 0;
  return withNeighbors(tileId, cell, isOutside, tileset, (mask, outside) => mask | outside);
}

/**
 * Joins the walls of a resized map again, in place. `old` is the area of the map before: its walls end beside new cells.
 * Where the map was cut off, its walls continue beyond the border.
 */
export function joinWallsAtBorders(map: GameMap, old: CellRect, tileset: Tileset): void {
  const { width, height, layers } = map;
  const isNew: NeighbourQuery["connects"] = (x, y) => mapIndex(map, x, y) >= 0 && !contains(old, { x, y });
  const change = (area: CellRect, pieceFor: (tileId: number, cell: Cell) => number) => {
    for (const cell of rectanglePoints(area, false)) {
      const index = mapIndex(map, cell.x, cell.y);
      if (index >= 0) for (const { data } of layers) data[index] = pieceFor(data[index]!, cell);
    }
  };
  change(old, (tileId, cell) => withNeighbors(tileId, cell, isNew, tileset, (mask, added) => mask & ~added));
  const isCutOff: NeighbourQuery["connects"] = (x, y) =>
    y < height && ((x < 0 && old.x < 0) || (y < 0 && old.y < 0) || (x >= width && old.x + old.width > width));
  change({ x: 0, y: 0, width, height }, (tileId, cell) =>
    withNeighbors(tileId, cell, isCutOff, tileset, (mask, outside) => mask | outside),
  );
}

/**
 * The new pieces for the walls of a layer on both sides of an area's outline, after the area was replaced: they join
 * where they meet, and end elsewhere.
 */
export function wallsAlongOutline(
  map: Pick<GameMap, "width" | "height">,
  data: readonly number[],
  area: CellRect,
  tileset: Tileset,
): TileEdit[] {
  const { tiles } = tilesetLookup(tileset);
  const tileAt = (x: number, y: number) => data[mapIndex(map, x, y)] ?? EMPTY_TILE;
  const joined = (side: CellRect, isAcross: NeighbourQuery["connects"]) =>
    rectanglePoints(side, false).flatMap((cell) => {
      const { x, y } = cell;
      const tileId = tileAt(x, y);
      const group = tiles[tileId]?.autotileGroup;
      const isJoined: NeighbourQuery["connects"] = (x, y) =>
        isAcross(x, y) && tiles[tileAt(x, y)]?.autotileGroup === group;
      const piece = withNeighbors(
        tileId,
        cell,
        isAcross,
        tileset,
        (mask, across) => (mask & ~across) | neighbourMask({ connects: isJoined }, x, y),
      );
      return piece === tileId ? [] : { x, y, tileId: piece };
    });
  const around = { x: area.x - 1, y: area.y - 1, width: area.width + 2, height: area.height + 2 };
  return [
    ...joined(area, (x, y) => mapIndex(map, x, y) >= 0 && !contains(area, { x, y })),
    ...joined(around, (x, y) => contains(area, { x, y })),
  ];
}

function withNeighbors(
  tileId: number,
  { x, y }: Cell,
  connects: NeighbourQuery["connects"],
  tileset: Tileset,
  change: (mask: number, neighbors: number) => number,
): number {
  const neighbors = neighbourMask({ connects }, x, y);
  const { tiles, groups } = tilesetLookup(tileset);
  const tile = tiles[tileId];
  if (!neighbors || !tile?.autotileGroup || tile.autotileMask === undefined || isContourTerrain(tile))
    return tileId;
  const mask = normalizeMask(change(tile.autotileMask, neighbors));
  if (mask === normalizeMask(tile.autotileMask)) return tileId;
  const piece = chooseVariant(groups.get(tile.autotileGroup)!, mask)!;
  // Plain ground has the same group as its rounded edges, but is painted without them.
  if (isContourTerrain(piece)) return tileId;
  return contourTables(tileset).tiles[piece.id]?.phases?.[(y % 2) * 2 + (x % 2)] ?? piece.id;
}
