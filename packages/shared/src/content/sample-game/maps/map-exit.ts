import type { EventCommand } from "../../../model/commands";
import type { MapEvent } from "../../../model/map-events";
import { eventPage, mapEvent } from "../../event-builders";

/**
 * The interaction range of an exit. It covers the width of a road, and the distance from a crypt's doorway to the
 * floor in front of it.
 */
const ROAD_REACH = 2.25;

/** An exit at the end of a road. It has no picture, because the road shows the way. */
export const mapExit = (id: string, name: string, [x, y]: [number, number], leave: EventCommand): MapEvent =>
  mapEvent(`event-${id}`, name, x, y, [eventPage(`page-${id}`, [leave], { collision: false })], {
    interactionRange: ROAD_REACH,
  });
