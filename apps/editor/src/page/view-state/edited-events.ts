import { createViewState } from "./create-view-state";

interface EditedEvents {
  /** The event that was edited last. */
  lastId: string;
  /** The page that each event was left on. */
  pages: Readonly<Record<string, number>>;
}

/** By map. */
const useEditedEvents = createViewState<Readonly<Record<string, EditedEvents>>>({});

export const lastEditedEvent = (mapId: string) => useEditedEvents.getState()[mapId]?.lastId;

export const shownPage = (mapId: string, eventId: string) =>
  useEditedEvents.getState()[mapId]?.pages[eventId] ?? 0;

/** The page on which the author left the event. */
export const useShownPage = (mapId: string, eventId = "") =>
  useEditedEvents((maps) => maps[mapId]?.pages[eventId]) ?? 0;

/** Without a page, the event stays on the one that it was left on. */
export function rememberEvent(mapId: string, eventId: string, pageIndex = shownPage(mapId, eventId)): void {
  useEditedEvents.setState((maps) => ({
    [mapId]: { lastId: eventId, pages: { ...maps[mapId]?.pages, [eventId]: pageIndex } },
  }));
}
