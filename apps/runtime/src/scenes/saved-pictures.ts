import { visitCalledCommands } from "@halvane/shared/events/visit-commands";
import type { EventCommand } from "@halvane/shared/model/commands";
import type { GameScene } from "./game-scene";

/**
 * The ids of the pictures that these commands erase in the end. A save made by one of the commands leaves these
 * pictures out: the remaining commands don't run after a load, so nothing would erase them.
 */
export function picturesToErase({ bundle }: GameScene, commands: readonly EventCommand[]): Set<string> {
  const erased = new Set<string>();
  visitCalledCommands(commands, bundle.commonEvents, (command) => {
    if (command.type === "showPicture") erased.delete(command.pictureId);
    if (command.type === "erasePicture") erased.add(command.pictureId);
  });
  return erased;
}
