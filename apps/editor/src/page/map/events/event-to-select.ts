import type { Cell } from "@halvane/shared/maps/cells";
import type { MapEvent } from "@halvane/shared/model/map-events";
import type { GameMap } from "@halvane/shared/model/maps";
import { eventsAround } from "./events-around";

export function eventAt({ events }: Pick<GameMap, "events">, { x, y }: Cell): MapEvent | undefined {
  return events.find((event) => event.x === x && event.y === y);
}

/**
 * Returns the event that a press selects: the one on the cell, or else the character drawn there, because characters
 * are taller than their cells. A press beside the character's visible pixels selects the empty cell.
 */
export function eventToSelect(
  map: Pick<GameMap, "events">,
  cell: Cell,
  isSeenThere: (event: MapEvent) => boolean,
): MapEvent | undefined {
  const around = () => eventsAround(map.events, { ...cell, width: 1, height: 1 });
  return eventAt(map, cell) ?? around().findLast(isSeenThere);
}
