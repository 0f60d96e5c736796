import { type Cell, mapIndex } from "@halvane/shared/maps/cells";
import type { Point } from "@halvane/shared/model/identifiers";
import type { GameMap } from "@halvane/shared/model/maps";

type Grid = Pick<GameMap, "tileWidth" | "tileHeight">;

/**
 * The cell under a character's feet. Feet on the line between two rows are in the upper cell, even if they are a
 * fraction of a pixel below the line.
 */
export function cellOf({ tileWidth, tileHeight }: Grid, { x, y }: Readonly<Point>): Cell {
  return { x: Math.floor(x / tileWidth), y: Math.floor((y - 1) / tileHeight) };
}

/** The index of the cell under a character's feet, −1 off the map. */
export function cellUnder(map: GameMap, feet: Readonly<Point>): number {
  const { x, y } = cellOf(map, feet);
  return mapIndex(map, x, y);
}

/** Converts a position in tiles to the pixel of the feet: the middle of the cell's lower edge. */
export function feetOf(map: Grid, place: Readonly<Point>): Point {
  return { x: (place.x + 0.5) * map.tileWidth, y: (place.y + 1) * map.tileHeight };
}

/** Converts the pixel of the feet to a position in tiles. */
export function placeAt(map: Grid, feet: Readonly<Point>): Point {
  return { x: feet.x / map.tileWidth - 0.5, y: feet.y / map.tileHeight - 1 };
}
