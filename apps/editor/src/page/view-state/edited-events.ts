import { createViewState } from "./create-view-state";

interface EditedEvents {
  lastId: string;
  /** The last shown page of each event, by event id. */
  pages: Readonly<Record<string, number>>;
}

/** The edited events of each map, by map id. */
const useEditedEvents = createViewState<Readonly<Record<string, EditedEvents>>>({});

export const lastEditedEvent = (mapId: string) => useEditedEvents.getState()[mapId]?.lastId;

export const shownPage = (mapId: string, eventId: string) =>
  useEditedEvents.getState()[mapId]?.pages[eventId] ?? 0;

export const useShownPage = (mapId: string, eventId = "") =>
  useEditedEvents((maps) => maps[mapId]?.pages[eventId]) ?? 0;

/** Stores the event as the last edited one. Without a page, its last shown page stays. */
export function rememberEvent(mapId: string, eventId: string, pageIndex = shownPage(mapId, eventId)): void {
  useEditedEvents.setState((maps) => ({
    [mapId]: { lastId: eventId, pages: { ...maps[mapId]?.pages, [eventId]: pageIndex } },
  }));
}
