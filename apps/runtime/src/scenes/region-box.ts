import type { GameMap } from "@halvane/shared/model/maps";
import type { Box } from "../systems/movement/action-motion";

/** The smallest box around all cells of a region; undefined if it has none. */
export function regionBox(
  { regions, width }: Pick<GameMap, "regions" | "width">,
  id: number,
): Box | undefined {
  if (id <= 0) return undefined;
  let left = Number.POSITIVE_INFINITY;
  let right = -1;
  let top = -1;
  let bottom = -1;
  for (let cell = regions.indexOf(id); cell >= 0; cell = regions.indexOf(id, cell + 1)) {
    const x = cell % width;
    bottom = Math.floor(cell / width);
    if (top < 0) top = bottom;
    left = Math.min(left, x);
    right = Math.max(right, x);
  }
  return top < 0 ? undefined : { x: left, y: top, width: right - left + 1, height: bottom - top + 1 };
}
