import type { MapEvent } from "@halvane/shared/model/map-events";
import type { GameMap } from "@halvane/shared/model/maps";
import { Checkbox, NumberInput, Select, TextInput } from "../form/controls";
import { Field } from "../form/field";
import { editMapEvent } from "./edit-map";
import { InspectorHeading } from "./inspector-heading";

const MOVEMENTS: { value: MapEvent["movement"]; label: string; hint?: string }[] = [
  { value: "stationary", label: "Stationary" },
  { value: "random", label: "Random", hint: "Wanders near its starting point, pausing between steps." },
  {
    value: "approach",
    label: "Approach player",
    hint: "Reacts when the player is within six tiles.",
  },
  { value: "avoid", label: "Avoid player", hint: "Reacts when the player is within six tiles." },
  {
    value: "patrol",
    label: "Patrol",
    hint: "Walks two tiles in its starting facing, then returns. Use a Move Route command for a custom path.",
  },
];

export function EventInspector({ map, event }: { map: GameMap; event: MapEvent }) {
  const edit = (label: string, change: Partial<MapEvent>) =>
    editMapEvent(map.id, event.id, label, (draft) => Object.assign(draft, change));
  const movementHint = MOVEMENTS.find(({ value }) => value === event.movement)?.hint;
  const firstPage = event.pages[0];

  return (
    <>
      <InspectorHeading type="Map Event" name={event.name} />
      <Field label="Name">
        <TextInput
          value={event.name}
          onChange={({ target }) => edit("Rename event", { name: target.value })}
        />
      </Field>
      <dl className="properties">
        <dt>Identifier</dt>
        <dd title={event.id}>{event.id}</dd>
        <dt>Pages</dt>
        <dd>{event.pages.length}</dd>
      </dl>
      <div className="form-grid">
        <Field label="Tile X">
          <NumberInput
            min={0}
            max={map.width - 1}
            value={event.x}
            onChange={({ target }) => edit("Move event", { x: Number(target.value) })}
          />
        </Field>
        <Field label="Tile Y">
          <NumberInput
            min={0}
            max={map.height - 1}
            value={event.y}
            onChange={({ target }) => edit("Move event", { y: Number(target.value) })}
          />
        </Field>
      </div>
      <Field label="Facing">
        <Select
          value={event.facing}
          onChange={({ target }) =>
            edit("Change event facing", { facing: target.value as MapEvent["facing"] })
          }
        >
          <option value="up">Up</option>
          <option value="down">Down</option>
          <option value="left">Left</option>
          <option value="right">Right</option>
        </Select>
      </Field>
      <Field
        label="Movement"
        help={
          movementHint &&
          `${movementHint} Movement pauses during dialogue and battles; blocked characters stand still.`
        }
      >
        <Select
          value={event.movement}
          onChange={({ target }) =>
            edit("Change event movement", { movement: target.value as MapEvent["movement"] })
          }
        >
          {MOVEMENTS.map(({ value, label }) => (
            <option key={value} value={value}>
              {label}
            </option>
          ))}
        </Select>
      </Field>
      <Field label="Interaction range">
        <NumberInput
          min={0.25}
          max={20}
          step={0.25}
          value={event.interactionRange}
          onChange={({ target }) =>
            edit("Change interaction range", { interactionRange: Number(target.value) })
          }
        />
      </Field>
      {firstPage && (
        <Checkbox
          label="Body collision"
          checked={firstPage.collision}
          onChange={({ target }) =>
            editMapEvent(map.id, event.id, "Toggle event collision", (draft) => {
              if (draft.pages[0]) draft.pages[0].collision = target.checked;
            })
          }
        />
      )}
    </>
  );
}
