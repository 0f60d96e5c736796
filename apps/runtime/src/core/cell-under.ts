import { mapIndex } from "@halvane/shared/maps/cells";
import type { Point } from "@halvane/shared/model/identifiers";
import type { GameMap } from "@halvane/shared/model/maps";

/**
 * The number of the cell under somebody's feet, −1 off the map. On the line between two rows they stand in the upper
 * one.
 */
export function cellUnder(map: GameMap, feet: Readonly<Point>): number {
  return mapIndex(map, Math.floor(feet.x / map.tileWidth), Math.ceil(feet.y / map.tileHeight) - 1);
}
