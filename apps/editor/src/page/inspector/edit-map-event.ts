import type { MapEvent } from "@halvane/shared/model/map-events";
import { editRecord } from "../store/edit-record";

/** One labelled edit of an event on a map; nothing changes when it is gone. */
export function editMapEvent(
  mapId: string,
  eventId: string,
  label: string,
  change: (event: MapEvent) => void,
): void {
  editRecord("maps", mapId, label, (map) => {
    const event = map.events.find((candidate) => candidate.id === eventId);
    if (event) change(event);
  });
}
