import type { MapEvent } from "../../../model/map-events";

type IsBlocked = (x: number, y: number) => boolean;

const leadsThrough = ({ x, y }: MapEvent, isBlocked: IsBlocked) =>
  (!isBlocked(x, y - 1) && !isBlocked(x, y + 1)) || (!isBlocked(x - 1, y) && !isBlocked(x + 1, y));

/**
 * Blocks the way through open doors that have a wall behind them. Otherwise the player would walk onto the front of
 * the house.
 */
export const blockDeadEnds = (events: readonly MapEvent[], isBlocked: IsBlocked): MapEvent[] =>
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
