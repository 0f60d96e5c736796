import { NEW_DIALOGUE } from "@halvane/shared/events/unwritten-message";
import type { MapEvent } from "@halvane/shared/model/map-events";
import { newEvent } from "../../events/event-records";

/** One that already says something, so that it can be tried at once. */
export function createDefaultEvent(x: number, y: number): MapEvent {
  return newEvent({ x, y }, [{ type: "showText", speaker: "", text: NEW_DIALOGUE }]);
}
