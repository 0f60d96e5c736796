import type { Point } from "../../../model/identifiers";
import type { MapStamp } from "../../../model/map-stamps";
import type { TileDefinition } from "../../../model/tilesets";

const keyOf = ({ x, y }: Point) => `${x},${y}`;

/**
 * Removes the floor below walls at a room's right edge. These wall tiles leave a gap at the right of their cell,
 * where the surrounding ground should be visible, not the room's own floor.
 */
export function removeOuterFloor(stamp: MapStamp, tiles: readonly TileDefinition[]): MapStamp {
  const drawn = new Set(stamp.cells.map(keyOf));
  const outerWalls = new Set(
    stamp.cells
      .filter(({ x, y, tileId }) => tiles[tileId]?.category === "wall" && !drawn.has(keyOf({ x: x + 1, y })))
      .map(keyOf),
  );
  const cells = stamp.cells.filter((cell) => cell.layer !== "ground" || !outerWalls.has(keyOf(cell)));
  return { ...stamp, cells };
}
