import type { EventCommand } from "../model/commands";
import type { EventPage } from "../model/map-events";
import type { GameMap } from "../model/maps";

/** The placeholder message of a new event, so that it can be tried out immediately. */
export const NEW_DIALOGUE = "New dialogue";

export function isPlaceholderMessage(command: EventCommand): boolean {
  return (
    command.type === "showText" &&
    command.text === NEW_DIALOGUE &&
    !command.speaker &&
    !command.portraitAssetId
  );
}

/**
 * Removes placeholder messages from the map's events. With `keepsLone`, a page keeps a placeholder that is its only
 * command.
 */
export function withoutPlaceholderMessages(map: GameMap, { keepsLone = false } = {}): GameMap {
  const writtenPart = (page: EventPage) => {
    const commands = page.commands.filter((command) => !isPlaceholderMessage(command));
    return keepsLone && commands.length === 0 ? page : { ...page, commands };
  };
  const events = map.events.map((event) => ({ ...event, pages: event.pages.map(writtenPart) }));
  return { ...map, events };
}
