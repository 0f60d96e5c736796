import type { EventCommand } from "../../../model/commands";
import type { MapEvent } from "../../../model/map-events";
import { eventPage, mapEvent } from "../../event-builders";

/** From one side of a road to the other, and from a crypt’s doorway to the floor before it. */
const ROAD_REACH = 2.25;

/** Where a road leaves the map. Nothing is drawn there: the road itself tells. */
export const wayOut = (id: string, name: string, [x, y]: [number, number], leave: EventCommand): MapEvent =>
  mapEvent(`event-${id}`, name, x, y, [eventPage(`page-${id}`, [leave], { collision: false })], {
    interactionRange: ROAD_REACH,
  });
