import { renameSpeaker } from "@halvane/shared/events/rename-speaker";
import { original } from "immer";
import { editMapEvent } from "../inspector/edit-map-event";
import { continueIdentity } from "./commands/command-identity";

/** Renames an event and the speaker of its own messages. */
export function renameEvent(mapId: string, eventId: string, name: string): void {
  editMapEvent(mapId, eventId, "Rename event", (event) => {
    for (const page of event.pages) {
      const { commands } = original(page)!;
      renameSpeaker(commands, event.name, name).forEach((command, index) => {
        continueIdentity(commands[index]!, command);
        page.commands[index] = command;
      });
    }
    event.name = name;
  });
}
