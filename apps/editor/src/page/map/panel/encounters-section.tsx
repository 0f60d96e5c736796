import type { GameMap, MapEncounter } from "@halvane/shared/model/maps";
import { AddButton } from "../../form/add-button";
import { Button } from "../../form/button";
import { NumberField } from "../../form/number-field";
import { RecordField } from "../../form/record-field";
import { TextField } from "../../form/text-field";
import { editRecord } from "../../store/edit-record";
import { useEditorStore } from "../../store/editor-store";
import { editMapEntry, removeMapEntry } from "../../store/map-entries";
import { PanelSection } from "./panel-section";
import { parseRegionIds } from "./region-lists";

export function EncountersSection({ map }: { map: GameMap }) {
  const troops = useEditorStore((state) => state.openedProject!.bundle.database.troops);
  const [firstTroop] = troops;
  const add = () =>
    editRecord("maps", map.id, "Add encounter", (draft) => {
      draft.encounters.push({ troopId: firstTroop!.id, weight: 10, regionIds: [] });
    });

  return (
    <PanelSection title="Encounters">
      <NumberField
        data-field="encounter-steps"
        label="Average steps between fights"
        help="0 turns random encounters off, which is what towns, interiors, and cutscene maps want."
        whole
        min={0}
        max={9999}
        value={map.encounterSteps}
        onChange={(steps) => editRecord("maps", map.id, "Change encounter rate", { encounterSteps: steps })}
      />
      {map.encounters.map((encounter, index) => (
        <EncounterRow key={index} mapId={map.id} encounter={encounter} index={index} />
      ))}
      <AddButton
        data-action="encounter-add"
        disabled={!firstTroop}
        title={firstTroop ? undefined : "Create a troop in the Database first"}
        onAdd={add}
      >
        Add encounter
      </AddButton>
      <TextField
        label="Encounter-free regions"
        help="Walking one of these regions does not count toward an encounter at all, so a safe path is genuinely safe."
        data-field="encounter-free-regions"
        placeholder="none"
        value={map.encounterFreeRegionIds.join(", ")}
        onChange={(text) =>
          editRecord("maps", map.id, "Change safe regions", { encounterFreeRegionIds: parseRegionIds(text) })
        }
      />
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
    editMapEntry(mapId, "encounters", index, label, change);
  const remove = () => removeMapEntry(mapId, "encounters", index, "Remove encounter");

  return (
    <div className="card">
      <RecordField
        data-field={`encounter-troop-${index}`}
        label="Troop"
        value={encounter.troopId}
        records={troops}
        onChoose={(troopId) => edit("Change encounter troop", { troopId })}
      />
      <div className="row">
        <NumberField
          data-field={`encounter-weight-${index}`}
          label="Weight"
          whole
          min={1}
          max={1000}
          value={encounter.weight}
          onChange={(weight) => edit("Change encounter weight", { weight })}
        />
        <TextField
          label="Only in regions"
          data-field={`encounter-regions-${index}`}
          placeholder="any"
          value={encounter.regionIds.join(", ")}
          onChange={(text) => edit("Change encounter regions", { regionIds: parseRegionIds(text) })}
        />
      </div>
      <Button small data-once data-action={`encounter-remove-${index}`} onClick={remove}>
        Remove
      </Button>
    </div>
  );
}
