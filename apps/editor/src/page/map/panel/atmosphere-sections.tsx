import { WEATHER_KINDS } from "@halvane/shared/model/event-values";
import type { GameMap, MapLighting } from "@halvane/shared/model/maps";
import { ChoiceField } from "../../form/choice-field";
import { Checkbox, ColorInput } from "../../form/controls";
import { Field } from "../../form/field";
import { RecordField } from "../../form/record-field";
import { SliderField } from "../../form/slider-field";
import { applyChange, editRecord } from "../../store/edit-record";
import { useEditorStore } from "../../store/editor-store";
import { PanelSection } from "./panel-section";

const WEATHER_NAMES: Record<GameMap["weather"]["kind"], string> = {
  none: "None — clear skies",
  rain: "Rain",
  storm: "Storm",
  snow: "Snow",
  fog: "Fog",
  ash: "Ash",
};

const percent = (fraction: number) => Math.round(fraction * 100);

export function MusicSection({ map }: { map: GameMap }) {
  return (
    <PanelSection title="Music">
      <TrackField
        map={map}
        field="musicAssetId"
        id="map-music"
        label="Map music"
        none="None — keep what is playing"
        editLabel="Change map music"
      />
      <TrackField
        map={map}
        field="battleMusicAssetId"
        id="map-battle-music"
        label="Battle music"
        none="None — the map track keeps playing"
        editLabel="Change map battle music"
      />
      <p className="panel-note">
        A map with no music of its own keeps the previous map's track, which is what makes stepping into a
        shop feel like the same place. Ambience is separate: put a Play Ambience command on a map-enter event.
      </p>
    </PanelSection>
  );
}

interface TrackFieldProps {
  map: GameMap;
  field: "musicAssetId" | "battleMusicAssetId";
  id: string;
  label: string;
  none: string;
  editLabel: string;
}

function TrackField({ map, field, id, label, none, editLabel }: TrackFieldProps) {
  const assets = useEditorStore((state) => state.openedProject!.bundle.assets);
  return (
    <RecordField
      data-field={id}
      label={label}
      value={map[field]}
      records={assets.filter((asset) => asset.type === "audio")}
      none={none}
      onChoose={(assetId) => editRecord("maps", map.id, editLabel, { [field]: assetId || undefined })}
    />
  );
}

export function WeatherSection({ map: { id, weather } }: { map: GameMap }) {
  const edit = (label: string, change: Partial<GameMap["weather"]>) =>
    editRecord("maps", id, label, (map) => applyChange(map.weather, change));
  return (
    <PanelSection title="Weather">
      <ChoiceField
        label="Weather on arrival"
        data-field="map-weather-kind"
        value={weather.kind}
        choices={WEATHER_KINDS.map((kind) => [kind, WEATHER_NAMES[kind]] as const)}
        onChoose={(kind) => edit("Change map weather", { kind })}
      />
      <SliderField
        label={`Intensity (${percent(weather.intensity)}%)`}
        data-field="map-weather-intensity"
        min={0}
        max={100}
        step={5}
        disabled={weather.kind === "none"}
        value={percent(weather.intensity)}
        onChange={(value) => edit("Change weather intensity", { intensity: value / 100 })}
      />
      <p className="panel-note">
        The sky the player arrives under, applied on every transfer into this map. A Set Weather command
        overrides it for the rest of the visit, and a save records whatever was on screen — so loading comes
        back to the storm, not to the map's default.
      </p>
    </PanelSection>
  );
}

export function LightingSection({ map: { id, lighting } }: { map: GameMap }) {
  const edit = (change: Partial<MapLighting>) =>
    editRecord("maps", id, "Change map lighting", (map) => applyChange(map.lighting, change));
  return (
    <PanelSection title="Lighting">
      <Field label="Ambient colour" inline>
        <ColorInput
          data-field="map-ambient-color"
          value={lighting.ambientColor}
          onPick={(ambientColor) => edit({ ambientColor })}
        />
      </Field>
      <SliderField
        label={`Ambient strength (${percent(lighting.ambientOpacity)}%)`}
        help="Above 0%, the ambient colour also tints the darkness."
        data-field="map-ambient-opacity"
        min={0}
        max={100}
        step={5}
        value={percent(lighting.ambientOpacity)}
        onChange={(value) => edit({ ambientOpacity: value / 100 })}
      />
      <SliderField
        label={`Darkness (${percent(lighting.darkness)}%)`}
        data-field="map-darkness"
        min={0}
        max={100}
        step={2}
        value={percent(lighting.darkness)}
        onChange={(value) => edit({ darkness: value / 100 })}
      />
      <SliderField
        label={`Player lamp radius (${lighting.playerLightRadius} tiles)`}
        data-field="map-player-lamp"
        min={0}
        max={16}
        step={0.5}
        disabled={lighting.darkness === 0}
        value={lighting.playerLightRadius}
        onChange={(playerLightRadius) => edit({ playerLightRadius })}
      />
      <Checkbox
        data-field="map-follow-time"
        label="Follows the day/night cycle"
        checked={lighting.followTimeOfDay}
        onChange={(followTimeOfDay) => edit({ followTimeOfDay })}
      />
      <p className="panel-note">
        <strong>Ambient</strong> is a flat wash — dusk, a swamp, the green of a sunken hall — and costs
        nothing. <strong>Darkness</strong> is the cave mode: the map goes unlit except inside a light, which
        is what the player lamp and any event carrying a light punch out of it. Turn{" "}
        <strong>follows the day/night cycle</strong> off for interiors and anywhere underground; a room with
        no window that dims at dusk reads as a bug rather than as evening. No setting turns that cycle on; to
        make it night, use the command <strong>Tint Screen</strong>.
      </p>
    </PanelSection>
  );
}
