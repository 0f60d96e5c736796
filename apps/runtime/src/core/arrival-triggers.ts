import type { EventTrigger } from "@halvane/shared/model/map-events";

/** Triggers that start a page when the player arrives on its map. */
export const ARRIVAL_TRIGGERS: readonly EventTrigger[] = ["map-enter", "automatic"];
