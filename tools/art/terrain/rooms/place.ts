import { Surface } from "../surface";
import { TILE } from "../tile-size";

/** An empty drawing as wide as that many map cells. Its lower edge is the floor line of a thing's own cell. */
export const across = (cells: 1 | 2 | 3, height = 96) => new Surface(cells * TILE, height);

/** What hangs on a wall throws its shadow down and to the right on the boards. */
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
