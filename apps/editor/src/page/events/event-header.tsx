import type { MapEvent } from "@halvane/shared/model/map-events";
import type { GameMap } from "@halvane/shared/model/maps";
import type { Ref } from "react";
import { Button } from "../form/button";
import { EventNameField } from "./event-name-field";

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
    <header className="event-header row">
      <EventNameField
        // What is typed belongs to one event.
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
