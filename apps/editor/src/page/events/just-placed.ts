import { createViewState } from "../view-state/create-view-state";

/**
 * The event that was just placed on the map. The Event Editor selects its name, so that the author can type a new one
 * at once.
 */
export const useJustPlaced = createViewState({ eventId: "" });
