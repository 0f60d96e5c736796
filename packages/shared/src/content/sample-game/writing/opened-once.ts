import type { EventCommand } from "../../../model/commands";
import type { EventPage } from "../../../model/map-events";
import { eventPage } from "../../event-builders";
import { turnOn } from "./commands";

/** On since things have switches of their own: in players' saves from before, only the story's is. */
const ownSince = (storySwitchId: string) => `${storySwitchId}-itself`;

/** Opens the thing by its own switch, so that each copy of it opens for itself, and tells the story. */
export const opensItself = (storySwitchId: string): EventCommand[] => [
  { type: "setSelfSwitch", key: "A", value: true },
  turnOn(storySwitchId),
  turnOn(ownSince(storySwitchId)),
];

/** How it then stands there, also for whoever opened it in an earlier version of the game. */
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
