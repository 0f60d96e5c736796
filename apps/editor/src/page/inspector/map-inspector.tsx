import type { Asset } from "@halvane/shared/model/assets";
import type { GameMap } from "@halvane/shared/model/maps";
import { ColorInput, Select, TextInput } from "../form/controls";
import { Field } from "../form/field";
import { editMap } from "./edit-map";
import { InspectorHeading } from "./inspector-heading";
import { MapSizeField } from "./map-size-field";
import { ParallaxSection } from "./parallax-section";
import { RoofSection } from "./roof-section";

export function MapInspector({ map, assets }: { map: GameMap; assets: Asset[] }) {
  return (
    <>
      <InspectorHeading type="Map" name={map.name} />
      <Field label="Map name">
        <TextInput
          value={map.name}
          onChange={({ target }) =>
            editMap(map.id, "Rename map", (draft) => {
              draft.name = target.value;
            })
          }
        />
      </Field>
      <dl className="properties">
        <dt>Identifier</dt>
        <dd title={map.id}>{map.id}</dd>
        <dt>Tileset</dt>
        <dd title={map.tilesetId}>{map.tilesetId}</dd>
      </dl>
      <section className="inspector-section">
        <h3>Dimensions</h3>
        <div className="form-grid">
          <MapSizeField map={map} side="width" label="Width" />
          <MapSizeField map={map} side="height" label="Height" />
        </div>
      </section>
      <section className="inspector-section">
        <h3>Environment</h3>
        <Field label="Background">
          <ColorInput
            value={map.backgroundColor}
            onPick={(color) =>
              editMap(map.id, "Change map background", (draft) => {
                draft.backgroundColor = color;
              })
            }
          />
        </Field>
        <Field label="Combat mode">
          <Select
            value={map.combatMode}
            onChange={({ target }) =>
              editMap(map.id, "Change map combat mode", (draft) => {
                draft.combatMode = target.value as GameMap["combatMode"];
              })
            }
          >
            <option value="inherit">Use project setting</option>
            <option value="on-map">On-map combat</option>
            <option value="separate-arena">Separate arena</option>
          </Select>
        </Field>
      </section>
      <ParallaxSection map={map} assets={assets} />
      <RoofSection map={map} />
    </>
  );
}
