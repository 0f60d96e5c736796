import type { MapEvent } from "@halvane/shared/model/map-events";
import type { GameMap } from "@halvane/shared/model/maps";
import type { Ref } from "react";
import { Button } from "../form/button";
import { EventNameField } from "./event-name-field";

/**
 * The element that gets the focus after Enter in the name field: the command list, or the button "Add the first
 * command" if the list is empty.
 */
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
    <header className="event-header row">
      <EventNameField
        // Remounts the field for each event, so that typed text doesn't move to the next one.
        key={event.id}
        ref={nameField}
        label="Event name"
        inline
        map={map}
        event={event}
        onKeyDown={({ key, currentTarget }) => {
          if (key === "Enter")
            currentTarget.closest(".event-detail")?.querySelector<HTMLElement>(COMMANDS)?.focus();
        }}
      />
      <Button data-once onClick={onDuplicate}>
        Duplicate
      </Button>
      <Button look="danger" onClick={onDelete}>
        Delete
      </Button>
    </header>
  );
}
