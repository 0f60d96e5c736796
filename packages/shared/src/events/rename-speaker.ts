import type { EventCommand } from "../model/commands";
import { FLOW_COMMANDS } from "../model/commands-flow";
import { withoutCopySuffix } from "../model/record-names";
import { someCommand, visitCommands } from "./visit-commands";

/**
 * Renames the speaker of an event's own messages when the event is renamed. A copied event may still speak under the
 * original's name. If the new name is too long for a speaker, the messages keep the old one.
 */
export function renameSpeaker(
  commands: readonly EventCommand[],
  oldName: string,
  newName: string,
): readonly EventCommand[] {
  if (!FLOW_COMMANDS.showText.shape.speaker.safeParse(newName).success) return commands;
  const names = [oldName, withoutCopySuffix(oldName)];
  const isOwnMessage = (said: EventCommand) =>
    said.type === "showText" && said.speaker !== "" && names.includes(said.speaker);
  return commands.map((command) => {
    if (!someCommand([command], isOwnMessage)) return command;
    const renamed = structuredClone(command);
    visitCommands([renamed], (said) => {
      if (isOwnMessage(said)) Object.assign(said, { speaker: newName });
    });
    return renamed;
  });
}
