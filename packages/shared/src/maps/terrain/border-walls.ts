import type { GameMap } from "../../model/maps";
import type { TileDefinition, Tileset } from "../../model/tilesets";
import type { TileEdit } from "../cell-edits";
import { type Cell, EMPTY_TILE, mapIndex } from "../cells";
import { roleOf } from "../layers";
import { type CellRect, contains, rectanglePoints } from "../map-points";
import { tilesetLookup } from "../tileset-lookup";
import { chooseVariant, type NeighbourQuery, neighbourMask, normalizeMask } from "./autotile-masks";
import { commonGround } from "./common-ground";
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
 * Joins the walls and the ground of a resized map again, in place. `old` is the area of the map before: its walls end
 * beside new cells, and water gets a shore between old and new ground. Where the map was cut off, its walls continue
 * beyond the border.
 */
export function joinAtBorders(map: GameMap, old: CellRect, tileset: Tileset): void {
  const { width, height, layers } = map;
  const { tiles } = tilesetLookup(tileset);
  const ground = commonGround(map, tileset);
  const change = (
    area: CellRect,
    pieceFor: (tileId: number, cell: Cell, data: readonly number[]) => number,
  ) => {
    for (const cell of rectanglePoints(area, false)) {
      const index = mapIndex(map, cell.x, cell.y);
      if (index >= 0) for (const { data } of layers) data[index] = pieceFor(data[index]!, cell, data);
    }
  };
  const endAcross = (area: CellRect, isOld: boolean) =>
    change(area, (tileId, cell, data) => {
      const tile = tiles[tileId];
      const isEnd: NeighbourQuery["connects"] = (x, y) => {
        const beside = data[mapIndex(map, x, y)];
        if (beside === undefined || contains(old, { x, y }) === isOld) return false;
        // Authors probably fill empty cells with the common ground, such as a sea's water.
        if (beside === EMPTY_TILE) return tile?.autotileGroup !== ground?.autotileGroup;
        return tiles[beside]?.autotileGroup !== tile?.autotileGroup;
      };
      return withNeighbors(tileId, cell, isEnd, tileset, (mask, ends) => mask & ~ends);
    });
  endAcross(old, true);
  endAcross({ x: old.x - 1, y: old.y - 1, width: old.width + 2, height: old.height + 2 }, false);
  const isCutOff: NeighbourQuery["connects"] = (x, y) =>
    y < height && ((x < 0 && old.x < 0) || (y < 0 && old.y < 0) || (x >= width && old.x + old.width > width));
  change({ x: 0, y: 0, width, height }, (tileId, cell) =>
    withNeighbors(tileId, cell, isCutOff, tileset, (mask, outside) => mask | outside),
  );
}

/** A window is part of the wall in which it replaces a piece. */
const isWindow = (tile: TileDefinition | undefined) => tile?.category === "structure";

/** What a wall has beside it in a cell: another wall, the dark outside a room or something else, such as a floor. */
export type WallNeighbor = (cell: Cell, group: string) => "wall" | "dark" | "open";

/** Behind furniture, a wall can be on another layer. Beyond the map's border, walls continue. */
export function findWallNeighbors(map: GameMap, tileset: Tileset): WallNeighbor {
  const { tiles } = tilesetLookup(tileset);
  // Chimneys and treetops reach into the dark.
  const layers = map.layers.filter((layer) => roleOf(layer) !== "foreground");
  return ({ x, y }, group) => {
    const index = mapIndex(map, x, y);
    if (index < 0 || map.layers.some(({ data }) => tiles[data[index]!]?.autotileGroup === group))
      return "wall";
    return layers.every(({ data }) => data[index]! < 0) ? "dark" : "open";
  };
}

/**
 * The new pieces for the walls of a layer on both sides of an area's outline, after the area was replaced: they join new
 * neighbors and end where they have lost one or now have a floor instead of the dark beside them. Elsewhere they stay,
 * because rooms can also continue in windows, doors or the dark. `inside` finds what the new walls of the area had around
 * them before, `outside` what was in the area.
 */
export function wallsAlongOutline(
  map: GameMap,
  data: readonly number[],
  area: CellRect,
  tileset: Tileset,
  { inside, outside }: { inside: WallNeighbor; outside: WallNeighbor },
): TileEdit[] {
  const neighborOf = findWallNeighbors(map, tileset);
  const { tiles } = tilesetLookup(tileset);
  const joined = (side: CellRect, isAcross: NeighbourQuery["connects"], neighborBefore: WallNeighbor) =>
    rectanglePoints(side, false).flatMap((cell) => {
      const tileId = data[mapIndex(map, cell.x, cell.y)] ?? EMPTY_TILE;
      const group = tiles[tileId]?.autotileGroup;
      if (!group) return [];
      const isChanged: NeighbourQuery["connects"] = (x, y) => {
        if (!isAcross(x, y)) return false;
        const [before, now] = [neighborBefore({ x, y }, group), neighborOf({ x, y }, group)];
        if (before === "wall" && isWindow(tiles[data[mapIndex(map, x, y)]!])) return false;
        return before !== now && (before !== "open" || now === "wall");
      };
      // Pieces only know the corners between two joined sides.
      const isJoined: NeighbourQuery["connects"] = (x, y) => {
        const now = neighborOf({ x, y }, group);
        return x !== cell.x && y !== cell.y ? now !== "open" : isChanged(x, y) && now === "wall";
      };
      const piece = withNeighbors(
        tileId,
        cell,
        isChanged,
        tileset,
        (mask, changed) => (mask & ~changed) | neighbourMask({ connects: isJoined }, cell.x, cell.y),
      );
      return piece === tileId ? [] : { ...cell, tileId: piece };
    });
  const around = { x: area.x - 1, y: area.y - 1, width: area.width + 2, height: area.height + 2 };
  return [
    ...joined(area, (x, y) => y < map.height && !contains(area, { x, y }), inside),
    ...joined(around, (x, y) => contains(area, { x, y }), outside),
  ];
}

/** The new ends of a layer's walls around an erased one. Toward windows, doors and the dark, they stay as they are. */
export function endsAround(
  map: GameMap,
  data: readonly number[],
  { x, y, tileId: erased }: TileEdit,
  tileset: Tileset,
): TileEdit[] {
  const { tiles } = tilesetLookup(tileset);
  const group = tiles[erased]?.autotileGroup;
  if (!group || isWindow(tiles[data[mapIndex(map, x, y)]!])) return [];
  if (findWallNeighbors(map, tileset)({ x, y }, group) === "wall") return [];
  const isErased: NeighbourQuery["connects"] = (column, row) => column === x && row === y;
  return rectanglePoints({ x: x - 1, y: y - 1, width: 3, height: 3 }, false).flatMap((cell) => {
    const tileId = data[mapIndex(map, cell.x, cell.y)] ?? EMPTY_TILE;
    if (tiles[tileId]?.autotileGroup !== group) return [];
    const end = withNeighbors(tileId, cell, isErased, tileset, (mask, gone) => mask & ~gone);
    return end === tileId ? [] : { ...cell, tileId: end };
  });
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
