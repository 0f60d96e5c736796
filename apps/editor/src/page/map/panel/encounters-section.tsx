import type { GameMap, MapEncounter } from "@halvane/shared/model/maps";
import { Button } from "../../form/button";
import { NumberInput, Select, TextInput } from "../../form/controls";
import { Field } from "../../form/field";
import { editMap } from "../../inspector/edit-map";
import { useEditorStore } from "../../store/editor-store";
import { PanelSection } from "./panel-section";
import { parseRegionIds } from "./region-lists";

const wholeWithin = (text: string, min: number, max: number) =>
  Math.min(max, Math.max(min, Math.round(Number(text))));

export function EncountersSection({ map }: { map: GameMap }) {
  const troops = useEditorStore((state) => state.openedProject!.bundle.database.troops);
  const [firstTroop] = troops;
  const add = () =>
    editMap(map.id, "Add encounter", (draft) => {
      draft.encounters.push({ troopId: firstTroop!.id, weight: 10, regionIds: [] });
    });

  return (
    <PanelSection title="Encounters">
      <Field
        label="Average steps between fights"
        help="0 turns random encounters off, which is what towns, interiors, and cutscene maps want."
      >
        <NumberInput
          data-field="encounter-steps"
          min={0}
          max={9999}
          value={map.encounterSteps}
          onChange={({ target }) =>
            editMap(map.id, "Change encounter rate", (draft) => {
              draft.encounterSteps = wholeWithin(target.value, 0, 9999);
            })
          }
        />
      </Field>
      {map.encounters.map((encounter, index) => (
        <EncounterRow key={index} mapId={map.id} encounter={encounter} index={index} />
      ))}
      <Button
        small
        data-action="encounter-add"
        disabled={!firstTroop}
        title={firstTroop ? undefined : "Create a troop in the Database first"}
        onClick={add}
      >
        Add encounter
      </Button>
      <Field
        label="Encounter-free regions"
        help="Walking one of these regions does not count toward an encounter at all, so a safe path is genuinely safe."
      >
        <TextInput
          data-field="encounter-free-regions"
          placeholder="none"
          value={map.encounterFreeRegionIds.join(", ")}
          onChange={({ target }) =>
            editMap(map.id, "Change safe regions", (draft) => {
              draft.encounterFreeRegionIds = parseRegionIds(target.value);
            })
          }
        />
      </Field>
    </PanelSection>
  );
}

interface EncounterRowProps {
  mapId: string;
  encounter: MapEncounter;
  index: number;
}

function EncounterRow({ mapId, encounter, index }: EncounterRowProps) {
  const troops = useEditorStore((state) => state.openedProject!.bundle.database.troops);
  const edit = (label: string, change: Partial<MapEncounter>) =>
    editMap(mapId, label, (map) => {
      const target = map.encounters[index];
      if (target) Object.assign(target, change);
    });
  const remove = () =>
    editMap(mapId, "Remove encounter", (map) => {
      map.encounters.splice(index, 1);
    });

  return (
    <div className="card">
      <Field label="Troop">
        <Select
          data-field={`encounter-troop-${index}`}
          value={encounter.troopId}
          onChange={({ target }) => edit("Change encounter troop", { troopId: target.value })}
        >
          <option value="">Choose…</option>
          {troops.map((troop) => (
            <option key={troop.id} value={troop.id}>
              {troop.name}
            </option>
          ))}
        </Select>
      </Field>
      <div className="row">
        <Field label="Weight">
          <NumberInput
            data-field={`encounter-weight-${index}`}
            min={1}
            max={1000}
            value={encounter.weight}
            onChange={({ target }) =>
              edit("Change encounter weight", { weight: wholeWithin(target.value, 1, 1000) })
            }
          />
        </Field>
        <Field label="Only in regions">
          <TextInput
            data-field={`encounter-regions-${index}`}
            placeholder="any"
            value={encounter.regionIds.join(", ")}
            onChange={({ target }) =>
              edit("Change encounter regions", { regionIds: parseRegionIds(target.value) })
            }
          />
        </Field>
      </div>
      <Button small data-action={`encounter-remove-${index}`} onClick={remove}>
        Remove
      </Button>
    </div>
  );
}
