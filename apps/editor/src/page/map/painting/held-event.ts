import type { Cell } from "@halvane/shared/maps/cells";
import { createId } from "@halvane/shared/model/record-ids";
import { activeMap, mutateCanvasMap } from "./edit-active-map";
import { eventAt } from "./pointed-records";

/** An event that the author drags over the map. */
export interface HeldEvent {
  id: string;
  moveTo(cell: Cell): void;
}

/** The way from where the event was picked up to where it is let go is undone as one step. */
export function holdEventAt(start: Cell): HeldEvent | undefined {
  const map = activeMap();
  const held = map && eventAt(map, start);
  if (!held) return undefined;
  const groupKey = createId("event-drag");
  return {
    id: held.id,
    moveTo({ x, y }) {
      const current = activeMap();
      // Undo may have taken the event away meanwhile.
      if (current?.id !== map.id || !current.events.some(({ id }) => id === held.id)) return;
      // Never onto another event: only one of the two could be picked up again.
      if (eventAt(current, { x, y })) return;
      const events = current.events.map((event) => (event.id === held.id ? { ...event, x, y } : event));
      mutateCanvasMap("Move event", (edited) => ({ ...edited, events }), groupKey);
    },
  };
}
