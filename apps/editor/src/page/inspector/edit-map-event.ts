import type { MapEvent } from "@halvane/shared/model/map-events";
import { applyChange, type Change, editRecord } from "../store/edit-record";

/** One labelled edit of an event on a map; nothing changes when it is gone. */
export function editMapEvent(mapId: string, eventId: string, label: string, change: Change<MapEvent>): void {
  editRecord("maps", mapId, label, ({ events }) => {
    const event = events.find(({ id }) => id === eventId);
    applyChange(event, change);
  });
}
