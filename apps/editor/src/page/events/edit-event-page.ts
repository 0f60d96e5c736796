import type { EventPage } from "@halvane/shared/model/map-events";
import { editMapEvent } from "../inspector/edit-map-event";
import { applyChange, type Change } from "../store/edit-record";

/** Identifies a page of an event. If the page no longer exists, the first page is used. */
export interface PagePlace {
  mapId: string;
  eventId: string;
  pageIndex: number;
}

export function editEventPage(
  { mapId, eventId, pageIndex }: PagePlace,
  label: string,
  change: Change<EventPage>,
): void {
  editMapEvent(mapId, eventId, label, ({ pages }) => applyChange(pages[pageIndex] ?? pages[0], change));
}
