import type { MapEvent } from "@halvane/shared/model/map-events";
import { createId } from "@halvane/shared/model/record-ids";

export function createDefaultEvent(x: number, y: number): MapEvent {
  return {
    id: createId("event"),
    name: "New Event",
    x,
    y,
    facing: "down",
    movement: "stationary",
    interactionRange: 1.25,
    pages: [
      {
        id: createId("page"),
        name: "Page 1",
        conditions: [],
        trigger: "interaction",
        priority: "same",
        collision: true,
        commands: [{ type: "showText", speaker: "", text: "New dialogue" }],
      },
    ],
  };
}
