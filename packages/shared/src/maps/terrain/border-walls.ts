import type { GameMap } from "../../model/maps";
import type { Tileset } from "../../model/tilesets";
import type { Cell } from "../cells";
import { tilesetLookup } from "../tileset-lookup";
import { chooseVariant, neighbourMask } from "./autotile-masks";
import { isContourTerrain } from "./contour-tables";

/**
 * Returns the tile, or for a wall at the map's border the piece that continues beyond it, as after the terrain brush.
 * Otherwise, players would see a strip of floor outside the house. Walls end at the bottom border, because the front wall
 * has a door.
 */
export function continuedWall(
  tileId: number,
  { x, y }: Cell,
  { width }: Pick<GameMap, "width">,
  tileset: Tileset,
): number {
  const isOutside = { connects: (column: number, row: number) => column < 0 || column >= width || row < 0 };
  const outside = neighbourMask(isOutside, x, y);
  const { tiles, groups } = tilesetLookup(tileset);
  const tile = tiles[tileId];
  if (!outside || !tile?.autotileGroup || tile.autotileMask === undefined || isContourTerrain(tile))
    return tileId;
  return chooseVariant(groups.get(tile.autotileGroup)!, tile.autotileMask | outside)!.id;
}
