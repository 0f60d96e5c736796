import type { EventCommand } from "../model/commands";
import type { EventPage } from "../model/map-events";
import type { GameMap } from "../model/maps";

/** What an event says that was just placed, so that it can be tried at once. */
export const NEW_DIALOGUE = "New dialogue";

/** Its author has written nothing yet. */
export function isUnwritten(command: EventCommand): boolean {
  return (
    command.type === "showText" &&
    command.text === NEW_DIALOGUE &&
    !command.speaker &&
    !command.portraitAssetId
  );
}

/** The map without messages that nobody has written. `keepsLone`: save for those that are all that a page does. */
export function withoutUnwritten(map: GameMap, { keepsLone = false } = {}): GameMap {
  const writtenPart = (page: EventPage) => {
    const commands = page.commands.filter((command) => !isUnwritten(command));
    return keepsLone && commands.length === 0 ? page : { ...page, commands };
  };
  const events = map.events.map((event) => ({ ...event, pages: event.pages.map(writtenPart) }));
  return { ...map, events };
}
