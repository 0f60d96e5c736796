import { visitCalledCommands } from "@halvane/shared/events/visit-commands";
import type { EventCommand } from "@halvane/shared/model/commands";
import type { CommonEvent } from "@halvane/shared/model/common-events";
import type { EventPage } from "@halvane/shared/model/map-events";
import type { GameMap } from "@halvane/shared/model/maps";

/**
 * The events that let the player by one day: by another page, after a fight, because an event moves them or takes them
 * away, or since they lead him on themselves. All others stand where they are for ever.
 */
export function whoMakesWay(
  { events }: Pick<GameMap, "events">,
  commonEvents: readonly CommonEvent[],
): Set<string> {
  const ids = new Set(events.filter(({ pages }) => !alwaysBars(pages)).map(({ id }) => id));
  const note = (commands: readonly EventCommand[], ownId?: string) =>
    visitCalledCommands(commands, commonEvents, (command) => {
      const id = goesBy(command, ownId);
      if (id) ids.add(id);
    });
  for (const { commands } of commonEvents) note(commands);
  for (const { id, pages } of events) for (const { commands } of pages) note(commands, id);
  return ids;
}

function alwaysBars(pages: readonly EventPage[]): boolean {
  return pages.every(({ collision }) => collision) && pages.some(({ conditions }) => conditions.length === 0);
}

function goesBy(command: EventCommand, ownId: string | undefined): string | undefined {
  switch (command.type) {
    case "startBattle":
    case "transferPlayer":
      return ownId;
    case "eraseEvent":
      return command.eventId ?? ownId;
    case "setMoveRoute":
      if (!command.steps.some(({ type }) => type === "move" || type === "jump")) return undefined;
      break;
    case "setEventLocation":
    case "jumpToPosition":
      break;
    default:
      return undefined;
  }
  const { target } = command;
  if (target.kind === "event") return target.eventId;
  return target.kind === "this-event" ? ownId : undefined;
}
