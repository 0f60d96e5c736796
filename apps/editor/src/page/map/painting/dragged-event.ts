import type { Cell } from "@halvane/shared/maps/cells";
import type { MapEvent } from "@halvane/shared/model/map-events";
import { createId } from "@halvane/shared/model/record-ids";
import { eventAt } from "../events/event-to-select";
import { activeMap, mutateCanvasMap } from "./edit-active-map";

/** An event that is being dragged over the map. */
export interface DraggedEvent {
  id: string;
  /** Returns the event's new cell for the cell under the pointer. */
  placeFor(pointer: Cell): Cell;
  moveTo(pointer: Cell): void;
}

/**
 * Starts dragging an event. The whole drag is one undo step. The event keeps its distance from the pointer, because
 * authors may grab a character by the head.
 */
export function dragEvent(held: MapEvent, start: Cell): DraggedEvent | undefined {
  const map = activeMap();
  if (!map) return undefined;
  const groupKey = createId("event-drag");
  const within = (place: number, side: number) => Math.min(side - 1, Math.max(0, place));
  const placeFor = ({ x, y }: Cell) => ({
    x: within(held.x + x - start.x, map.width),
    y: within(held.y + y - start.y, map.height),
  });
  return {
    id: held.id,
    placeFor,
    moveTo(pointer) {
      const place = placeFor(pointer);
      const current = activeMap();
      // Undo may have deleted the event meanwhile.
      if (current?.id !== map.id || !current.events.some(({ id }) => id === held.id)) return;
      // Events can't be dropped on each other, because only one of them could be picked up again.
      if (eventAt(current, place)) return;
      const events = current.events.map((event) => (event.id === held.id ? { ...event, ...place } : event));
      mutateCanvasMap("Move event", (edited) => ({ ...edited, events }), groupKey);
    },
  };
}
