import type { MapEvent } from "../../../model/map-events";
import { eventPage, mapEvent } from "../../event-builders";
import { tells } from "./commands";

/** The interaction range of landmarks that cover several cells. */
export const ALL_AROUND = 2.5;

/**
 * Lets a piece of scenery, such as a closed gate, show a message. The event has no picture and doesn't block, because
 * the scenery does.
 */
export const landmark = (
  key: string,
  name: string,
  [x, y]: readonly [number, number],
  text: string,
  options: Pick<Partial<MapEvent>, "interactionRange"> = {},
): MapEvent =>
  mapEvent(
    `event-${key}`,
    name,
    x,
    y,
    [eventPage(`page-${key}`, [tells(text)], { collision: false })],
    options,
  );

/** A shrine that heals the party. It can be used from all sides, because paths also lead to its back. */
export const healingShrine = (
  key: string,
  name: string,
  [x, y]: readonly [number, number],
  text: string,
): MapEvent =>
  mapEvent(
    `event-${key}`,
    name,
    x,
    y,
    [
      eventPage(`page-${key}`, [
        tells(text),
        { type: "callCommonEvent", commonEventId: "common-healing-point" },
      ]),
    ],
    { interactionRange: ALL_AROUND },
  );
