import type { Point } from "@halvane/shared/model/identifiers";
import type { GameMap } from "@halvane/shared/model/maps";

/** A place in cells, or the nearest one on the map: it may have shrunk since the place was chosen. */
export function nearestPlace({ width, height }: Pick<GameMap, "width" | "height">, { x, y }: Point): Point {
  const within = (place: number, size: number) => Math.min(size - 1, Math.max(0, place));
  return { x: within(x, width), y: within(y, height) };
}
