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
