import { neighbors } from "@halvane/shared/maps/cells";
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

/** In cells. Smaller open areas are gaps. */
const SMALLEST_ROOM = 4;

/**
 * Blocks gaps: small closed areas, such as between tables or behind a gate at the edge of the map, where the player
 * would be trapped. A map with no other open cells stays as it is.
 */
export function withoutGaps(map: CollisionMap): CollisionMap {
  const collision = [...map.collision];
  const visited = [...map.collision];
  for (let start = 0; start < visited.length; start += 1) {
    const area = visited[start] ? [] : [start];
    visited[start] = true;
    // The loop also visits the cells that it adds.
    for (const cell of area) {
      for (const neighbor of neighbors(map, cell)) {
        if (visited[neighbor] !== false) continue;
        visited[neighbor] = true;
        area.push(neighbor);
      }
    }
    if (area.length < SMALLEST_ROOM) for (const cell of area) collision[cell] = true;
  }
  return collision.includes(false) ? { ...map, collision } : map;
}
