import { mapIndex } from "@halvane/shared/maps/cells";
import type { Point } from "@halvane/shared/model/identifiers";
import type { GameMap } from "@halvane/shared/model/maps";

type CollisionMap = Pick<GameMap, "width" | "height" | "collision">;

/** Clamps a cell to the map, which may have shrunk since the cell was chosen. */
export function clampToMap({ width, height }: Pick<GameMap, "width" | "height">, { x, y }: Point): Point {
  const within = (place: number, size: number) => Math.min(size - 1, Math.max(0, place));
  return { x: within(x, width), y: within(y, height) };
}

/**
 * The nearest open cell. If several are equally near, returns the first in reading order. If every cell is blocked,
 * returns the desired cell.
 */
export function nearestOpenCell(map: CollisionMap, desired: Readonly<Point>): Point {
  let nearest = { x: desired.x, y: desired.y };
  let shortest = Number.POSITIVE_INFINITY;
  for (let y = 0; y < map.height; y += 1) {
    for (let x = 0; x < map.width; x += 1) {
      if (map.collision[y * map.width + x]) continue;
      const distance = (x - desired.x) ** 2 + (y - desired.y) ** 2;
      if (distance >= shortest) continue;
      shortest = distance;
      nearest = { x, y };
    }
  }
  return nearest;
}

/**
 * Blocks gaps: open cells without an open neighbor, such as between tables, where the player would be trapped. A map
 * with no other open cells stays as it is.
 */
export function withoutGaps(map: CollisionMap): CollisionMap {
  const isOpen = (x: number, y: number) => map.collision[mapIndex(map, x, y)] === false;
  const collision = map.collision.map((isBlocked, index) => {
    const x = index % map.width;
    const y = Math.floor(index / map.width);
    return isBlocked || !(isOpen(x - 1, y) || isOpen(x + 1, y) || isOpen(x, y - 1) || isOpen(x, y + 1));
  });
  return collision.includes(false) ? { ...map, collision } : map;
}
