import type { Asset } from "@halvane/shared/model/assets";
import type { GameMap } from "@halvane/shared/model/maps";
import { LONGEST_NAME } from "@halvane/shared/model/record-names";
import type { Tileset } from "@halvane/shared/model/tilesets";
import { useMemo } from "react";
import { ChoiceField } from "../form/choice-field";
import { ColorInput } from "../form/controls";
import { Field } from "../form/field";
import { RecordField } from "../form/record-field";
import { TextField } from "../form/text-field";
import { COMBAT_MODE_HELP } from "../project/settings/setting-choices";
import { editRecord } from "../store/edit-record";
import { imageAssets } from "./image-assets";
import { InspectorHeading } from "./inspector-heading";
import { MapSizeFields } from "./map-size-fields";
import { ParallaxSection } from "./parallax-section";
import { RoofSection } from "./roof-section";

const COMBAT_MODES: [GameMap["combatMode"], string][] = [
  ["inherit", "Use project setting"],
  ["on-map", "On-map combat"],
  ["separate-arena", "Separate arena"],
];

interface MapInspectorProps {
  map: GameMap;
  tileset: Tileset | undefined;
  assets: Asset[];
}

export function MapInspector({ map, tileset, assets }: MapInspectorProps) {
  const images = useMemo(() => imageAssets(assets), [assets]);
  return (
    <>
      <InspectorHeading type="Map" name={map.name} />
      <TextField
        label="Map name"
        required
        maxLength={LONGEST_NAME}
        value={map.name}
        onChange={(name) => editRecord("maps", map.id, "Rename map", { name })}
      />
      <dl className="properties">
        <dt>Identifier</dt>
        <dd title={map.id}>{map.id}</dd>
        <dt>Tileset</dt>
        <dd title={map.tilesetId}>{tileset?.name ?? map.tilesetId}</dd>
      </dl>
      <section className="inspector-section stack">
        <h3>Dimensions</h3>
        <MapSizeFields map={map} tileset={tileset} />
      </section>
      <section className="inspector-section stack">
        <h3>Environment</h3>
        <Field label="Background" help="Editor only.">
          <ColorInput
            value={map.backgroundColor}
            onPick={(color) =>
              editRecord("maps", map.id, "Change map background", { backgroundColor: color })
            }
          />
        </Field>
        <ChoiceField
          label="Combat mode"
          help={COMBAT_MODE_HELP}
          value={map.combatMode}
          choices={COMBAT_MODES}
          onChoose={(combatMode) => editRecord("maps", map.id, "Change map combat mode", { combatMode })}
        />
        <RecordField
          label="Battle background"
          help="For battles in a separate arena. Troops can have their own."
          value={map.battleBackgroundAssetId}
          records={images}
          none="None"
          onChoose={(assetId) =>
            editRecord("maps", map.id, "Change battle background", {
              battleBackgroundAssetId: assetId || undefined,
            })
          }
        />
      </section>
      <ParallaxSection map={map} assets={assets} />
      <RoofSection map={map} />
    </>
  );
}
