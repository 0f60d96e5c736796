import type { EventTrigger } from "@halvane/shared/model/map-events";

/** What begins by itself when the player comes to a map. */
export const ARRIVAL_TRIGGERS: readonly EventTrigger[] = ["map-enter", "automatic"];
