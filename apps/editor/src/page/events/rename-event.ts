import { someCommand, visitCommands } from "@halvane/shared/events/visit-commands";
import type { EventCommand } from "@halvane/shared/model/commands";
import { withoutCopySuffix } from "@halvane/shared/model/record-names";
import { original } from "immer";
import { tooLong } from "../form/too-long";
import { editMapEvent } from "../inspector/edit-map-event";
import { continueIdentity } from "./commands/command-identity";
import { longestText } from "./form/command-schema";

/**
 * Renames an event, and the speaker of its own messages if it had the same name. A copied event may still speak under
 * the original's name.
 */
export function renameEvent(mapId: string, eventId: string, name: string): void {
  editMapEvent(mapId, eventId, "Rename event", (event) => {
    const names = [event.name, withoutCopySuffix(event.name)];
    event.name = name;
    if (tooLong(name, longestText("showText", "speaker"))) return;
    for (const page of event.pages) {
      original(page)!.commands.forEach((command, index) => {
        page.commands[index] = withSpeaker(command, names, name);
      });
    }
  });
}

function withSpeaker(command: EventCommand, names: readonly string[], name: string): EventCommand {
  const isOwnMessage = (said: EventCommand) =>
    said.type === "showText" && said.speaker !== "" && names.includes(said.speaker);
  if (!someCommand([command], isOwnMessage)) return command;
  const renamed = structuredClone(command);
  visitCommands([renamed], (said) => {
    if (isOwnMessage(said)) Object.assign(said, { speaker: name });
  });
  continueIdentity(command, renamed);
  return renamed;
}
