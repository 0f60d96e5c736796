import { Surface } from "../surface";
import { TILE } from "../tile-size";

/**
 * Creates an empty drawing with a width of one to three map cells. Its bottom edge is the floor of the object's cell.
 */
export const canvas = (cells: 1 | 2 | 3, height = 96) => new Surface(cells * TILE, height);

/** Adds the shadow of an object that hangs on a wall, down and to the right. */
export function onWall(thing: Surface): Surface {
  thing.outline();
  const result = new Surface(thing.w, thing.h);
  for (let y = 0; y < thing.h; y++) {
    for (let x = 0; x < thing.w; x++) {
      if (thing.solid(x - 2, y - 2) && !thing.solid(x, y)) result.put(x, y, "shadow", 0);
    }
  }
  return result.blit(thing, 0, 0);
}
