import type { Asset } from "@halvane/shared/model/assets";
import type { GameMap, ParallaxLayer } from "@halvane/shared/model/maps";
import { useMemo } from "react";
import { AddButton } from "../form/add-button";
import { RemoveButton } from "../form/button";
import { Checkbox } from "../form/controls";
import { MoveButtons } from "../form/move-buttons";
import { NumberField } from "../form/number-field";
import { RecordField } from "../form/record-field";
import { SliderField } from "../form/slider-field";
import { editRecord } from "../store/edit-record";
import { editMapEntry, removeMapEntry } from "../store/map-entries";
import { imageAssets } from "./image-assets";

const MAX_LAYERS = 8;
const SPEEDS = [
  ["speedX", "Speed X"],
  ["speedY", "Speed Y"],
] as const;
const SPEED_TOOLTIP =
  "Camera influence: 0 fixes the layer to the camera, 1 scrolls with the map, values in between create depth";

export function ParallaxSection({ map, assets }: { map: GameMap; assets: Asset[] }) {
  const images = useMemo(() => imageAssets(assets), [assets]);
  const layers = map.parallaxLayers;

  function add() {
    const image = images[0];
    if (!image) return;
    editRecord("maps", map.id, "Add parallax layer", (draft) => {
      draft.parallaxLayers.push({
        assetId: image.id,
        speedX: 0.5,
        speedY: 0.5,
        repeatX: true,
        repeatY: false,
        opacity: 1,
      });
    });
  }

  return (
    <section className="inspector-section stack">
      <h3>Parallax background layers</h3>
      <p className="panel-note">
        Image layers rendered behind the tiles, the first entry farthest back. Speed is camera influence: 0
        fixes the layer to the camera, 1 scrolls with the map, values in between create depth.
      </p>
      {layers.map((layer, index) => (
        <LayerCard
          key={index}
          mapId={map.id}
          layer={layer}
          index={index}
          count={layers.length}
          images={images}
        />
      ))}
      <AddButton disabled={layers.length >= MAX_LAYERS || images.length === 0} onAdd={add}>
        Add parallax layer
      </AddButton>
      {images.length === 0 && (
        <p className="panel-note">
          Import an image asset (the backgrounds category works best) to build a parallax background.
        </p>
      )}
    </section>
  );
}

interface LayerCardProps {
  mapId: string;
  layer: ParallaxLayer;
  index: number;
  count: number;
  images: Asset[];
}

function LayerCard({ mapId, layer, index, count, images }: LayerCardProps) {
  const edit = (label: string, change: Partial<ParallaxLayer>, groupKey?: string) =>
    editMapEntry(mapId, "parallaxLayers", index, label, change, groupKey);
  const move = (to: number) =>
    editRecord("maps", mapId, "Move parallax layer", (map) => {
      map.parallaxLayers.splice(to, 0, ...map.parallaxLayers.splice(index, 1));
    });
  const remove = () => removeMapEntry(mapId, "parallaxLayers", index, "Remove parallax layer");

  return (
    <div className="card">
      <div className="card-heading">
        Layer {index + 1}
        <span className="spacer" />
        <MoveButtons
          name="parallax layer"
          place={index}
          count={count}
          onMove={(step) => move(index + step)}
        />
        <RemoveButton label="Remove parallax layer" onClick={remove} />
      </div>
      <RecordField
        label="Image asset"
        value={layer.assetId}
        missing="missing asset"
        records={images.map(({ id, name, category }) => ({
          id,
          name: category === "backgrounds" ? name : `${name} (${category})`,
        }))}
        onChoose={(assetId) => edit("Change parallax image", { assetId })}
      />
      <div className="stack" title={SPEED_TOOLTIP}>
        {SPEEDS.map(([key, label]) => (
          <NumberField
            key={key}
            inline
            label={label}
            help="Camera influence: 0 = fixed to camera, 1 = scrolls with the map"
            min={-4}
            max={4}
            step={0.05}
            value={layer[key]}
            onChange={(speed) => edit("Change parallax speed", { [key]: speed })}
          />
        ))}
      </div>
      <Checkbox
        label="Repeat horizontally"
        checked={layer.repeatX}
        onChange={(repeatX) => edit("Toggle parallax repeat", { repeatX })}
      />
      <Checkbox
        label="Repeat vertically"
        checked={layer.repeatY}
        onChange={(repeatY) => edit("Toggle parallax repeat", { repeatY })}
      />
      <SliderField
        label={`Opacity · ${Math.round(layer.opacity * 100)}%`}
        min={0}
        max={1}
        step={0.05}
        value={layer.opacity}
        onChange={(opacity) => edit("Change parallax opacity", { opacity }, `parallax-opacity-${index}`)}
      />
    </div>
  );
}
