import { visitCommands } from "@halvane/shared/events/visit-commands";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { EventCommand } from "@halvane/shared/model/commands";
import { memoize } from "@halvane/shared/model/memoize";

const CHECKED_COMMANDS: readonly EventCommand["type"][] = [
  "changeMapTile",
  "enableMenu",
  "enableSave",
  "showPicture",
  "transferPlayer",
];

/**
 * The commands of all events that saves are checked against. Cached for each bundle, because the list of slots checks
 * every save.
 */
export const checkedCommands = memoize((bundle: ProjectBundle): EventCommand[] => {
  const found: EventCommand[] = [];
  const pages = bundle.maps.flatMap(({ events }) => events.flatMap((event) => event.pages));
  for (const { commands } of [...pages, ...bundle.commonEvents]) {
    visitCommands(commands, (command) => {
      if (CHECKED_COMMANDS.includes(command.type)) found.push(command);
    });
  }
  return found;
});
