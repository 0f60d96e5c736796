import type { MapEvent } from "@halvane/shared/model/map-events";
import type { GameMap } from "@halvane/shared/model/maps";
import { EventNameField } from "../events/event-name-field";
import { chooseCollision } from "../events/page-graphic";
import { ChoiceField } from "../form/choice-field";
import { Checkbox } from "../form/controls";
import { NumberField } from "../form/number-field";
import { editMapEvent } from "./edit-map-event";
import { InspectorHeading } from "./inspector-heading";

const FACINGS: [MapEvent["facing"], string][] = [
  ["up", "Up"],
  ["down", "Down"],
  ["left", "Left"],
  ["right", "Right"],
];

const MOVEMENTS: [MapEvent["movement"], string][] = [
  ["stationary", "Stationary"],
  ["random", "Random"],
  ["approach", "Approach player"],
  ["avoid", "Avoid player"],
  ["patrol", "Patrol"],
];

const MOVEMENT_HINTS: Partial<Record<MapEvent["movement"], string>> = {
  random: "Wanders near its starting point, pausing between steps.",
  approach: "Reacts when the player is within six tiles.",
  avoid: "Reacts when the player is within six tiles.",
  patrol: "Walks two tiles in its starting facing, then returns. Use a Move Route command for a custom path.",
};

export function EventInspector({ map, event }: { map: GameMap; event: MapEvent }) {
  const edit = (label: string, change: Partial<MapEvent>) => editMapEvent(map.id, event.id, label, change);
  const movementHint = MOVEMENT_HINTS[event.movement];
  const firstPage = event.pages[0];
  const usesRange = event.pages.some(({ trigger }) => trigger === "interaction");

  return (
    <>
      <InspectorHeading type="Map Event" name={event.name} />
      <EventNameField label="Name" map={map} event={event} />
      <dl className="properties">
        <dt>Identifier</dt>
        <dd title={event.id}>{event.id}</dd>
        <dt>Pages</dt>
        <dd>{event.pages.length}</dd>
      </dl>
      <div className="form-grid">
        <NumberField
          label="Tile X"
          whole
          min={0}
          max={map.width - 1}
          value={event.x}
          onChange={(x) => edit("Move event", { x })}
        />
        <NumberField
          label="Tile Y"
          whole
          min={0}
          max={map.height - 1}
          value={event.y}
          onChange={(y) => edit("Move event", { y })}
        />
      </div>
      <ChoiceField
        label="Facing"
        value={event.facing}
        choices={FACINGS}
        onChoose={(facing) => edit("Change event facing", { facing })}
      />
      <ChoiceField
        label="Movement"
        help={
          movementHint &&
          `${movementHint} Movement pauses during dialogue and battles; blocked characters stand still.`
        }
        value={event.movement}
        choices={MOVEMENTS}
        onChoose={(movement) => edit("Change event movement", { movement })}
      />
      <NumberField
        label="Interaction range"
        help={usesRange ? undefined : 'Only for the trigger "Player interaction". Touch has no range.'}
        min={0.25}
        max={20}
        step={0.25}
        value={event.interactionRange}
        onChange={(interactionRange) => edit("Change interaction range", { interactionRange })}
      />
      {firstPage && (
        <Checkbox
          label="Body collision"
          title="Applies to the first page. Set this for other pages in the Event Editor."
          checked={firstPage.collision}
          onChange={(isChecked) =>
            editMapEvent(map.id, event.id, "Toggle event collision", ({ pages }) =>
              chooseCollision(pages[0]!, isChecked),
            )
          }
        />
      )}
    </>
  );
}
