import { visitCalledCommands } from "@halvane/shared/events/visit-commands";
import type { EventCommand } from "@halvane/shared/model/commands";
import type { GameScene } from "./game-scene";

/**
 * The pictures that these commands take away in the end. Whoever goes on from a save that they have made in between
 * would never get rid of them.
 */
export function passingPictures({ bundle }: GameScene, commands: readonly EventCommand[]): Set<string> {
  const erased = new Set<string>();
  visitCalledCommands(commands, bundle.commonEvents, (command) => {
    if (command.type === "showPicture") erased.delete(command.pictureId);
    if (command.type === "erasePicture") erased.add(command.pictureId);
  });
  return erased;
}
