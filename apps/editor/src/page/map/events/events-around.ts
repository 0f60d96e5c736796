import type { CellRect } from "@halvane/shared/maps/map-points";
import type { MapEvent } from "@halvane/shared/model/map-events";

/** How many cells a figure may reach beyond its own. */
const REACH = 8;

/** All events whose figures may be seen in an area; who stands in front of others comes last. */
export function eventsAround(events: readonly MapEvent[], { x, y, width, height }: CellRect): MapEvent[] {
  return events
    .filter((event) => event.x >= x - REACH && event.x < x + width + REACH)
    .filter((event) => event.y >= y - REACH && event.y < y + height + REACH)
    .sort((a, b) => a.y - b.y);
}
