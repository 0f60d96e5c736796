import type { ProjectBundle } from "../model/bundle";
import type { EventCommand } from "../model/commands";
import type { CommonEvent } from "../model/common-events";
import { listsIn } from "./visit-commands";

/**
 * Visits commands at any depth with the map on which they run: `mapId`, and after a transfer its destination. A
 * transfer in a nested list only counts within that list, because the list may be skipped.
 */
export function visitOnMaps<MapId extends string | undefined>(
  commands: readonly EventCommand[],
  mapId: MapId,
  commonEvents: readonly CommonEvent[],
  visit: (command: EventCommand, mapId: MapId | string) => void,
): void {
  let current: MapId | string = mapId;
  for (const command of commands) {
    visit(command, current);
    for (const list of listsIn(command)) visitOnMaps<MapId | string>(list, current, commonEvents, visit);
    // Later commands only run after a jump to a label, which usually skips the transfer.
    if (command.type === "exitEvent") current = mapId;
    else current = destinationOf(command, commonEvents) ?? current;
  }
}

/** The map to which a command transfers the player, directly or through a common event. */
function destinationOf(command: EventCommand, commonEvents: readonly CommonEvent[]): string | undefined {
  if (command.type === "transferPlayer") return command.mapId;
  if (command.type !== "callCommonEvent") return undefined;
  const called = commonEvents.find(({ id }) => id === command.commonEventId);
  return called?.commands.findLast((inner) => inner.type === "transferPlayer")?.mapId;
}

/** The maps on which events call each common event, directly or through other common events. */
export function mapsOfCommonEvents({
  maps,
  commonEvents,
}: Pick<ProjectBundle, "maps" | "commonEvents">): ReadonlyMap<string, ReadonlySet<string>> {
  const found = new Map(
    commonEvents.map(({ id, commands }) => [id, { commands, mapIds: new Set<string>() }]),
  );
  function visit(command: EventCommand, mapId: string) {
    const called = command.type === "callCommonEvent" && found.get(command.commonEventId);
    if (!called || called.mapIds.has(mapId)) return;
    called.mapIds.add(mapId);
    visitOnMaps(called.commands, mapId, commonEvents, visit);
  }
  for (const { id, events } of maps) {
    for (const { pages } of events) {
      for (const { commands } of pages) visitOnMaps(commands, id, commonEvents, visit);
    }
  }
  return new Map([...found].map(([id, { mapIds }]) => [id, mapIds]));
}
