import type { EventCommand } from "../../../model/commands";
import type { EventPage } from "../../../model/map-events";
import { eventPage } from "../../event-builders";
import { turnOn } from "./commands";

/** A second switch that is turned on with the story's switch. Saves from before objects had self-switches lack it. */
const selfSwitchMarker = (storySwitchId: string) => `${storySwitchId}-itself`;

/**
 * Marks an object as opened: turns on its self-switch, so that copies of the object open separately, and the story's
 * switch.
 */
export const marksOpened = (storySwitchId: string): EventCommand[] => [
  { type: "setSelfSwitch", key: "A", value: true },
  turnOn(storySwitchId),
  turnOn(selfSwitchMarker(storySwitchId)),
];

/** The pages of an opened object. The second page is for saves from before objects had self-switches. */
export function openedPages(id: string, storySwitchId: string, commands: EventCommand[]): EventPage[] {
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
        { type: "switch", switchId: selfSwitchMarker(storySwitchId), value: false },
      ],
    }),
  ];
}
