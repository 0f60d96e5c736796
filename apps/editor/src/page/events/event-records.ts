import type { EventCommand } from "@halvane/shared/model/commands";
import type { Point } from "@halvane/shared/model/identifiers";
import type { EventPage, MapEvent } from "@halvane/shared/model/map-events";
import type { GameMap } from "@halvane/shared/model/maps";
import { createId } from "@halvane/shared/model/record-ids";
import { nameOfCopy } from "@halvane/shared/model/record-names";

/** What the message of an event that was just placed says. */
export const NEW_DIALOGUE = "New dialogue";

function newPage(pagesBefore: number, commands: EventCommand[] = []): EventPage {
  return {
    id: createId("page"),
    name: `Page ${pagesBefore + 1}`,
    conditions: [],
    trigger: "interaction",
    priority: "same",
    collision: true,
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

/** One more state of the event; it looks as the shown page does, but stands still. */
export function nextPage({ pages }: MapEvent, shown: EventPage): EventPage {
  const page = newPage(pages.length);
  if (!shown.spriteAssetId) return page;
  const { spriteAssetId, animationSetId, shadowAssetId } = shown;
  return {
    ...page,
    spriteAssetId,
    ...(animationSetId && { animationSetId }),
    ...(shadowAssetId && { shadowAssetId }),
  };
}

/** Stands one column to the right, where the map has one. */
export function copyOfEvent(event: MapEvent, map: Pick<GameMap, "width">): MapEvent {
  return {
    ...event,
    id: createId("event"),
    name: nameOfCopy(event.name),
    x: Math.min(event.x + 1, map.width - 1),
  };
}
