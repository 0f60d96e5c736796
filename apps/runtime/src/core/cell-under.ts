import { type Cell, mapIndex } from "@halvane/shared/maps/cells";
import type { Point } from "@halvane/shared/model/identifiers";
import type { GameMap } from "@halvane/shared/model/maps";

type Grid = Pick<GameMap, "tileWidth" | "tileHeight">;

/**
 * The cell on which somebody's feet stand: on the line between two rows the upper one. A fraction of a pixel beyond it
 * is no step.
 */
export function cellOf({ tileWidth, tileHeight }: Grid, { x, y }: Readonly<Point>): Cell {
  return { x: Math.floor(x / tileWidth), y: Math.floor((y - 1) / tileHeight) };
}

/** The number of the cell under somebody's feet, −1 off the map. */
export function cellUnder(map: GameMap, feet: Readonly<Point>): number {
  const { x, y } = cellOf(map, feet);
  return mapIndex(map, x, y);
}

/** The pixel where feet stand on a place given in tiles: the middle of its lower edge. */
export function feetOf(map: Grid, place: Readonly<Point>): Point {
  return { x: (place.x + 0.5) * map.tileWidth, y: (place.y + 1) * map.tileHeight };
}

/** The place, in tiles, where feet stand at a pixel. */
export function placeAt(map: Grid, feet: Readonly<Point>): Point {
  return { x: feet.x / map.tileWidth - 0.5, y: feet.y / map.tileHeight - 1 };
}
