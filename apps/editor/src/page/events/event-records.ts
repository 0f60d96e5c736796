import type { AnimationClip } from "@halvane/shared/model/animations";
import type { EventCommand } from "@halvane/shared/model/commands";
import type { Point } from "@halvane/shared/model/identifiers";
import type { EventPage, MapEvent } from "@halvane/shared/model/map-events";
import type { GameMap } from "@halvane/shared/model/maps";
import { createId } from "@halvane/shared/model/record-ids";
import { nameOfCopy } from "@halvane/shared/model/record-names";
import { actionOfNextPage } from "./page-graphic";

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

/** One more state of the event, which looks as the shown page does. */
export function nextPage({ pages }: MapEvent, shown: EventPage, clips: readonly AnimationClip[]): EventPage {
  const page = newPage(pages.length);
  if (!shown.spriteAssetId) return page;
  const { spriteAssetId, animationSetId, shadowAssetId } = shown;
  const animationAction = actionOfNextPage(shown, clips);
  return {
    ...page,
    spriteAssetId,
    ...(animationSetId && { animationSetId }),
    ...(animationAction && { animationAction }),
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
