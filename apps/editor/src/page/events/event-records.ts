import { copyEvents } from "@halvane/shared/maps/copy-events";
import type { EventCommand } from "@halvane/shared/model/commands";
import type { Point } from "@halvane/shared/model/identifiers";
import type { EventPage, MapEvent } from "@halvane/shared/model/map-events";
import type { GameMap } from "@halvane/shared/model/maps";
import { createId } from "@halvane/shared/model/record-ids";
import { copyName } from "@halvane/shared/model/record-names";
import { freeCell } from "../map/events/free-cell";

function newPage(pagesBefore: number, commands: EventCommand[] = []): EventPage {
  return {
    id: createId("page"),
    name: `Page ${pagesBefore + 1}`,
    conditions: [],
    showsNothing: true,
    trigger: "interaction",
    priority: "same",
    collision: false,
    commands,
  };
}

export function newEvent({ x, y }: Point = { x: 1, y: 1 }, commands?: EventCommand[]): MapEvent {
  return {
    id: createId("event"),
    name: "New Event",
    x,
    y,
    facing: "down",
    movement: "stationary",
    interactionRange: 1.25,
    pages: [newPage(0, commands)],
  };
}

/**
 * Creates the next page of an event. It copies the look and collision of the shown page, but not its conditions,
 * trigger and commands. If the event has no graphic yet, the page will have the one that the author chooses later.
 */
export function nextPage({ pages, spriteAssetId }: MapEvent, shown: EventPage): EventPage {
  const { id, name, conditions, trigger, commands } = newPage(pages.length);
  const next = { ...shown, id, name, conditions, trigger, commands };
  if (!spriteAssetId && pages.every((page) => !page.spriteAssetId)) delete next.showsNothing;
  return next;
}

/** Returns a copy of an event, placed on the next free cell. */
export function copyOfEvent(event: MapEvent, map: Pick<GameMap, "width" | "height" | "events">): MapEvent {
  const [copy] = copyEvents([event], () => createId("event"));
  return { ...copy!, ...freeCell(map, event), name: copyName(event.name, map.events) };
}
