import type { CellRect } from "@halvane/shared/maps/map-points";
import type { MapEvent } from "@halvane/shared/model/map-events";

/** How many cells a sprite can reach beyond its own. */
const REACH = 8;

/** All events whose sprites may be visible in an area, sorted from back to front. */
export function eventsAround(events: readonly MapEvent[], { x, y, width, height }: CellRect): MapEvent[] {
  return events
    .filter((event) => event.x >= x - REACH && event.x < x + width + REACH)
    .filter((event) => event.y >= y - REACH && event.y < y + height + REACH)
    .sort((a, b) => a.y - b.y);
}
