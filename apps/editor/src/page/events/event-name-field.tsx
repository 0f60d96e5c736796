import type { MapEvent } from "@halvane/shared/model/map-events";
import type { GameMap } from "@halvane/shared/model/maps";
import { LONGEST_NAME } from "@halvane/shared/model/record-names";
import type { ComponentProps } from "react";
import { TextField } from "../form/text-field";
import { useTypedEdit } from "../store/use-typed-edit";
import { renameEvent } from "./rename-event";

interface EventNameFieldProps extends Omit<ComponentProps<typeof TextField>, "value" | "onChange"> {
  map: GameMap;
  event: MapEvent;
}

export function EventNameField({ map, event, ...field }: EventNameFieldProps) {
  const typed = useTypedEdit();
  return (
    <TextField
      {...field}
      required
      maxLength={LONGEST_NAME}
      value={event.name}
      onFocus={typed.onFocus}
      onChange={(name) => typed.edit(() => renameEvent(map.id, event.id, name))}
    />
  );
}
