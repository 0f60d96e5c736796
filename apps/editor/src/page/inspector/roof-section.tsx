import type { GameMap, RoofRegion } from "@halvane/shared/model/maps";
import { useMemo } from "react";
import { AddButton } from "../form/add-button";
import { RemoveButton } from "../form/button";
import { Select } from "../form/controls";
import { Field } from "../form/field";
import { SliderField } from "../form/slider-field";
import { editRecord } from "../store/edit-record";
import { editMapEntry, removeMapEntry } from "../store/map-entries";
import { paintedRegionIds, REGION_ID_OPTIONS } from "./painted-regions";

const MAX_ROOFS = 32;

export function RoofSection({ map }: { map: GameMap }) {
  const { regions, roofRegions } = map;
  const painted = useMemo(() => paintedRegionIds({ regions }), [regions]);

  function add() {
    const regionId = painted.find((id) => !roofRegions.some((roof) => roof.regionId === id)) ?? 1;
    editRecord("maps", map.id, "Add roof region", (draft) => {
      draft.roofRegions.push({ regionId, fadeOpacity: 0.3 });
    });
  }

  return (
    <section className="inspector-section stack">
      <h3>Roof fading regions</h3>
      {roofRegions.length === 0 && (
        <p className="panel-note">
          Foreground tiles painted in a roof region fade toward the fade opacity while the player stands
          beneath them. Paint region ids with the Region tool (G) in the map editor, then list the id here.
        </p>
      )}
      {roofRegions.map((roof, index) => (
        <RoofCard key={index} mapId={map.id} roof={roof} index={index} painted={painted} />
      ))}
      <AddButton disabled={roofRegions.length >= MAX_ROOFS} onAdd={add}>
        Add roof region
      </AddButton>
    </section>
  );
}

interface RoofCardProps {
  mapId: string;
  roof: RoofRegion;
  index: number;
  painted: number[];
}

function RoofCard({ mapId, roof, index, painted }: RoofCardProps) {
  const edit = (label: string, change: Partial<RoofRegion>, groupKey?: string) =>
    editMapEntry(mapId, "roofRegions", index, label, change, groupKey);
  const remove = () => removeMapEntry(mapId, "roofRegions", index, "Remove roof region");

  return (
    <div className="card">
      <div className="card-heading">
        Region {roof.regionId}
        <span className="spacer" />
        <RemoveButton label="Remove roof region" onClick={remove} />
      </div>
      <Field label="Region id">
        <Select
          value={roof.regionId}
          onChange={({ target }) => edit("Change roof region", { regionId: Number(target.value) })}
        >
          {painted.length > 0 && <RegionOptions label="Painted on this map" ids={painted} />}
          <RegionOptions label="Any region id" ids={REGION_ID_OPTIONS} />
        </Select>
      </Field>
      <SliderField
        label={`Fade opacity · ${Math.round(roof.fadeOpacity * 100)}%`}
        min={0}
        max={1}
        step={0.05}
        value={roof.fadeOpacity}
        onChange={(fadeOpacity) => edit("Change roof fade opacity", { fadeOpacity }, `roof-opacity-${index}`)}
      />
    </div>
  );
}

function RegionOptions({ label, ids }: { label: string; ids: number[] }) {
  return (
    <optgroup label={label}>
      {ids.map((id) => (
        <option key={id} value={id}>
          Region {id}
        </option>
      ))}
    </optgroup>
  );
}
