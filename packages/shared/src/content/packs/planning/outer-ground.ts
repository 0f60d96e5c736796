import type { Point } from "../../../model/identifiers";
import type { MapStamp } from "../../../model/map-stamps";
import type { TileDefinition } from "../../../model/tilesets";

const keyOf = ({ x, y }: Point) => `${x},${y}`;

/**
 * A wall ends a little before its cell does at the right. Where a room ends there, too, the ground around it shows in
 * place of a strip of its own floor.
 */
export function leaveOuterGround(stamp: MapStamp, tiles: readonly TileDefinition[]): MapStamp {
  const drawn = new Set(stamp.cells.map(keyOf));
  const outerWalls = new Set(
    stamp.cells
      .filter(({ x, y, tileId }) => tiles[tileId]?.category === "wall" && !drawn.has(keyOf({ x: x + 1, y })))
      .map(keyOf),
  );
  const cells = stamp.cells.filter((cell) => cell.layer !== "ground" || !outerWalls.has(keyOf(cell)));
  return { ...stamp, cells };
}
