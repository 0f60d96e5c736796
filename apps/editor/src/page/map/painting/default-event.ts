import type { MapEvent } from "@halvane/shared/model/map-events";
import { newEvent } from "../../events/event-records";

export const NEW_DIALOGUE = "New dialogue";

/** One that already says something, so that it can be tried at once. */
export function createDefaultEvent(x: number, y: number): MapEvent {
  return newEvent({ x, y }, [{ type: "showText", speaker: "", text: NEW_DIALOGUE }]);
}
