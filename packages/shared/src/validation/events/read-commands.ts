import { visitCommands } from "../../events/visit-commands";
import type { EventCommand } from "../../model/commands";
import type { CommonEvent } from "../../model/common-events";
import type { GameMap } from "../../model/maps";
import type { CheckedProject } from "../checked-project";
import type { ValidationMemory } from "../memory";

/** Every command of a page at any depth, and the pictures, maps and labels that they name. */
export function readCommands(nested: readonly EventCommand[]) {
  const commands: EventCommand[] = [];
  const shownPictureIds = new Set<string>();
  const transferMapIds = new Set<string>();
  const labels = new Set<string>();
  visitCommands(nested, (command) => {
    commands.push(command);
    if (command.type === "showPicture") shownPictureIds.add(command.pictureId);
    if (command.type === "transferPlayer") transferMapIds.add(command.mapId);
    if (command.type === "label") labels.add(command.name);
  });
  return { commands, shownPictureIds, transferMapIds, labels };
}

/** The pictures that any event of the project shows: they stay on the screen for all others. */
export function picturesOf({ maps, commonEvents, memory }: CheckedProject): ReadonlySet<string> {
  return memory.recall(shownAnywhere, maps, commonEvents, memory);
}

function shownAnywhere(
  maps: readonly GameMap[],
  commonEvents: readonly CommonEvent[],
  memory: ValidationMemory,
): ReadonlySet<string> {
  const pages = maps.flatMap(({ events }) => events.flatMap((event) => event.pages));
  return new Set(
    [...pages, ...commonEvents].flatMap(({ commands }) => [
      ...memory.recall(readCommands, commands).shownPictureIds,
    ]),
  );
}
