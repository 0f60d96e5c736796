import type { MapEvent } from "../../../model/map-events";

type IsBlocked = (x: number, y: number) => boolean;

const leadsThrough = ({ x, y }: MapEvent, isBlocked: IsBlocked) =>
  (!isBlocked(x, y - 1) && !isBlocked(x, y + 1)) || (!isBlocked(x - 1, y) && !isBlocked(x + 1, y));

/**
 * A door with a wall behind it opens to be looked into, not to be entered: whoever went in would stand on the front of
 * the house.
 */
export const barDeadEnds = (events: readonly MapEvent[], isBlocked: IsBlocked): MapEvent[] =>
  events.map((event) =>
    leadsThrough(event, isBlocked)
      ? event
      : {
          ...event,
          pages: event.pages.map((page) =>
            page.spriteAssetId && page.priority === "below" ? { ...page, collision: true } : page,
          ),
        },
  );
