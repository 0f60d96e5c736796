import { visitCommands } from "@halvane/shared/events/visit-commands";
import type { EventCommand } from "@halvane/shared/model/commands";
import type { GameScene } from "./game-scene";

/**
 * The pictures that these commands take away in the end. Whoever goes on from a save that they have made in between
 * would never get rid of them.
 */
export function passingPictures({ bundle }: GameScene, commands: readonly EventCommand[]): Set<string> {
  const erased = new Set<string>();
  const called = new Set<string>();
  const follow = (command: EventCommand) => {
    if (command.type === "showPicture") erased.delete(command.pictureId);
    if (command.type === "erasePicture") erased.add(command.pictureId);
    if (command.type !== "callCommonEvent" || called.has(command.commonEventId)) return;
    called.add(command.commonEventId);
    const common = bundle.commonEvents.find(({ id }) => id === command.commonEventId);
    visitCommands(common?.commands ?? [], follow);
  };
  visitCommands(commands, follow);
  return erased;
}
