import { visitCommands } from "../../events/visit-commands";
import type { EventCommand } from "../../model/commands";
import type { CommonEvent } from "../../model/common-events";
import type { GameMap } from "../../model/maps";
import type { CheckedProject } from "../checked-project";
import type { ValidationMemory } from "../memory";
import type { CommandPlace } from "./command-place";

/** Collects a page's commands at any depth, and what several checks need to know about them. */
export function readCommands(nested: readonly EventCommand[]) {
  const commands: EventCommand[] = [];
  const shownPictureIds = new Set<string>();
  const transferMapIds = new Set<string>();
  const calledEventIds = new Set<string>();
  const labels = new Set<string>();
  const joiningActorIds = new Set<string>();
  let startsBattle = false;
  visitCommands(nested, (command) => {
    commands.push(command);
    startsBattle ||= command.type === "startBattle";
    if (command.type === "addActor") joiningActorIds.add(command.actorId);
    if (command.type === "showPicture") shownPictureIds.add(command.pictureId);
    if (command.type === "transferPlayer") transferMapIds.add(command.mapId);
    if (command.type === "callCommonEvent") calledEventIds.add(command.commonEventId);
    if (command.type === "label") labels.add(command.name);
  });
  return {
    commands,
    shownPictureIds,
    transferMapIds,
    calledEventIds,
    labels,
    joiningActorIds,
    startsBattle,
  };
}

/** No commands. Used for a page's conditions, which are checked before its commands run. */
export const NOTHING_READ = readCommands([]);

/** The maps to which a page can transfer the player, directly or through common events. */
export function transferTargets({ project, ...page }: CommandPlace): GameMap[] {
  const { records, memory } = project;
  const mapIds = new Set(page.transferMapIds);
  const calledIds = new Set(page.calledEventIds);
  // Nested calls are added to the set during the loop, so the loop reaches them as well.
  for (const calledId of calledIds) {
    const event = records.commonEvents.get(calledId);
    if (!event) continue;
    const { transferMapIds, calledEventIds } = memory.getOrCompute(readCommands, event.commands);
    for (const mapId of transferMapIds) mapIds.add(mapId);
    for (const eventId of calledEventIds) calledIds.add(eventId);
  }
  return [...mapIds].flatMap((mapId) => records.maps.get(mapId) ?? []);
}

/**
 * Collects the effects of all events and common events that matter to other events, such as pictures on the screen
 * and actors who join.
 */
export function readAllEvents({ maps, commonEvents, memory }: CheckedProject) {
  return memory.getOrCompute(readTogether, maps, commonEvents, memory);
}

function readTogether(
  maps: readonly GameMap[],
  commonEvents: readonly CommonEvent[],
  memory: ValidationMemory,
) {
  const pages = maps.flatMap(({ events }) => events.flatMap((event) => event.pages));
  const read = [...pages, ...commonEvents].map(({ commands }) => memory.getOrCompute(readCommands, commands));
  return {
    shownPictureIds: new Set(read.flatMap(({ shownPictureIds }) => [...shownPictureIds])),
    joiningActorIds: new Set(read.flatMap(({ joiningActorIds }) => [...joiningActorIds])),
    startsBattle: read.some(({ startsBattle }) => startsBattle),
  };
}
