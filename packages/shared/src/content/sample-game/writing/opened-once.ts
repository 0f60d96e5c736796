import type { EventCommand } from "../../../model/commands";
import type { EventPage } from "../../../model/map-events";
import { eventPage } from "../../event-builders";
import { turnOn } from "./commands";

/**
 * A switch that is on in saves made since objects have self-switches. In older saves, only the story's switch is on.
 */
const ownSince = (storySwitchId: string) => `${storySwitchId}-itself`;

/** Turns on the object's self-switch, so that each copy opens separately, and the story's switch. */
export const opensItself = (storySwitchId: string): EventCommand[] => [
  { type: "setSelfSwitch", key: "A", value: true },
  turnOn(storySwitchId),
  turnOn(ownSince(storySwitchId)),
];

/** The pages of the opened object, also for saves in which it was opened in an earlier version of the game. */
export function openPages(id: string, storySwitchId: string, commands: EventCommand[]): EventPage[] {
  const animationAction = "opening";
  return [
    eventPage(id, commands, {
      name: "Open",
      animationAction,
      conditions: [{ type: "self-switch", key: "A", value: true }],
    }),
    eventPage(`${id}-before`, commands, {
      name: "Open in early saves",
      animationAction,
      conditions: [
        { type: "switch", switchId: storySwitchId, value: true },
        { type: "switch", switchId: ownSince(storySwitchId), value: false },
      ],
    }),
  ];
}
