import { createViewState } from "../view-state/create-view-state";

/** The event that was just placed on the map. The Event Editor selects its name, so that it can be typed at once. */
export const useJustPlaced = createViewState({ eventId: "" });
