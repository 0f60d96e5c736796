import type { MapEvent } from "@halvane/shared/model/map-events";
import type { GameMap } from "@halvane/shared/model/maps";
import { LONGEST_NAME } from "@halvane/shared/model/record-names";
import type { Ref } from "react";
import { Button } from "../form/button";
import { TextField } from "../form/text-field";
import { editMapEvent } from "../inspector/edit-map-event";

/** What takes the keys for the page's commands: after its name, an event is written. */
const COMMANDS = ".command-list :is([role=tree], .command-list-empty > button)";

interface EventHeaderProps {
  map: GameMap;
  event: MapEvent;
  nameField: Ref<HTMLInputElement>;
  onDuplicate: () => void;
  onDelete: () => void;
}

export function EventHeader({ map, event, nameField, onDuplicate, onDelete }: EventHeaderProps) {
  return (
    <header className="event-header">
      <TextField
        // What is typed belongs to one event.
        key={event.id}
        ref={nameField}
        label="Event name"
        inline
        required
        maxLength={LONGEST_NAME}
        value={event.name}
        onKeyDown={({ key, currentTarget }) => {
          if (key === "Enter")
            currentTarget.closest(".event-detail")?.querySelector<HTMLElement>(COMMANDS)?.focus();
        }}
        onChange={(name) =>
          editMapEvent(map.id, event.id, "Rename event", (draft) => {
            draft.name = name;
          })
        }
      />
      <Button onClick={onDuplicate}>Duplicate</Button>
      <Button look="danger" onClick={onDelete}>
        Delete
      </Button>
    </header>
  );
}
