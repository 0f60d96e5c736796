import type { MapEvent } from "@halvane/shared/model/map-events";
import { applyChange, type Change, editRecord } from "../store/edit-record";

/** Edits a map event as one undo step with this label. Does nothing if the event no longer exists. */
export function editMapEvent(mapId: string, eventId: string, label: string, change: Change<MapEvent>): void {
  editRecord("maps", mapId, label, ({ events }) => {
    const event = events.find(({ id }) => id === eventId);
    applyChange(event, change);
  });
}
