import { removeMapLayer, renameMapLayer, reorderMapLayer, roleOf } from "@halvane/shared/maps/layers";
import { type GameMap, type TileLayer, TileLayerSchema } from "@halvane/shared/model/maps";
import { LAYER_ROLES } from "@halvane/shared/model/tilesets";
import { humanize } from "@halvane/shared/text/humanize";
import { useEffect, useRef } from "react";
import { flushSync } from "react-dom";
import { GlyphButton } from "../../form/button";
import { ChoiceField } from "../../form/choice-field";
import { Checkbox } from "../../form/controls";
import { longestTextAt } from "../../form/schema-bounds";
import { SliderField } from "../../form/slider-field";
import { TextField } from "../../form/text-field";
import { beginNaming } from "../../form/undo-in-fields";
import { applyChange, editRecord } from "../../store/edit-record";
import { useEditorStore } from "../../store/editor-store";
import { selectLayer } from "../kept-layer";
import { addLayer } from "../painting/add-layer";
import { activeMap, applyMapOperation, changeTiles } from "../painting/edit-active-map";
import { SidePanelHeading } from "../side-panel-heading";

const MOVING_TITLE =
  "If layers have the same depth role, the upper one is in front. Details are always above ground, foreground above both.";
const LONGEST_LAYER_NAME = longestTextAt(TileLayerSchema, "name");

export function LayerList({ map }: { map: GameMap }) {
  const activeLayerId = useEditorStore((state) => state.activeLayerId);
  const place = map.layers.findIndex(({ id }) => id === activeLayerId);
  const list = useRef<HTMLDivElement>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs when another layer is active, or the active one moves.
  useEffect(() => keepActiveInSight(list.current!), [activeLayerId, place]);

  return (
    <>
      <div className="layers-heading">
        <SidePanelHeading eyebrow="Map layers" title={map.name} />
        <GlyphButton
          glyph="＋"
          label="Add tile layer"
          data-once
          onClick={({ currentTarget }) => {
            flushSync(() => addDetailsLayer(map.id));
            const panel = currentTarget.closest(".layer-panel")!;
            beginNaming(panel.querySelector<HTMLInputElement>("[data-field=layer-name]"));
          }}
        />
      </div>
      <div ref={list} className="layer-list">
        {map.layers.toReversed().map((layer) => (
          <div key={layer.id} className="layer-row">
            <button
              type="button"
              className="list-item"
              aria-current={layer.id === activeLayerId}
              onClick={() => selectLayer(map.id, layer.id)}
            >
              <span className="ellipsis">{layer.name}</span>
              <span className="spacer" />
              {layer.locked && <small className="muted">locked</small>}
            </button>
            <button
              type="button"
              className="layer-dot"
              aria-label={`${layer.name} is visible`}
              aria-pressed={layer.visible}
              title={layer.visible ? "Hide this layer here and in the game" : "Show this layer"}
              onClick={() => showLayer(map.id, layer.id, !layer.visible)}
            />
          </div>
        ))}
      </div>
    </>
  );
}

/** Scrolls only the list, so that the button that moves the layer stays under the pointer. */
function keepActiveInSight(list: HTMLElement) {
  const row = list.querySelector("[aria-current=true]")?.getBoundingClientRect();
  const { top, bottom } = list.getBoundingClientRect();
  if (row) list.scrollTop += Math.min(0, row.top - top) + Math.max(0, row.bottom - bottom);
}

export function LayerControls({ map, layer }: { map: GameMap; layer: TileLayer }) {
  const edit = (label: string, change: Partial<TileLayer>, groupKey?: string) =>
    editLayer(map.id, layer.id, label, change, groupKey);
  const move = (places: number) =>
    applyMapOperation("Reorder layer", (current) =>
      reorderMapLayer(
        current,
        layer.id,
        current.layers.findIndex((candidate) => candidate.id === layer.id) + places,
      ),
    );

  return (
    <div className="layer-controls stack">
      <div className="row">
        <TextField
          label="Name"
          data-field="layer-name"
          maxLength={LONGEST_LAYER_NAME}
          value={layer.name}
          onChange={(text) =>
            applyMapOperation("Rename layer", (current) => renameMapLayer(current, layer.id, text))
          }
        />
        <ChoiceField
          label="Depth role"
          data-field="layer-role"
          value={roleOf(layer)}
          choices={LAYER_ROLES.map((role) => [role, humanize(role)] as const)}
          onChoose={(role) => edit("Change layer role", { role })}
        />
      </div>
      <div className="row">
        <Checkbox
          label="Visible"
          checked={layer.visible}
          onChange={(isChecked) => showLayer(map.id, layer.id, isChecked)}
        />
        <Checkbox
          label="Locked"
          checked={layer.locked}
          onChange={(locked) => edit("Toggle layer lock", { locked })}
        />
      </div>
      <div className="row">
        <SliderField
          label="Opacity"
          inline
          min={0}
          max={1}
          step={0.05}
          value={layer.opacity}
          onChange={(opacity) => edit("Change layer opacity", { opacity }, `layer-opacity-${layer.id}`)}
        />
        <GlyphButton
          data-action="layer-up"
          glyph="↑"
          label="Move layer up"
          title={MOVING_TITLE}
          onClick={() => move(1)}
        />
        <GlyphButton
          data-action="layer-down"
          glyph="↓"
          label="Move layer down"
          title={MOVING_TITLE}
          onClick={() => move(-1)}
        />
        <GlyphButton
          data-action="layer-remove"
          glyph="✕"
          label="Delete layer"
          data-once
          disabled={map.layers.length <= 1}
          onClick={() => removeLayer(map.id, layer.id)}
        />
      </div>
    </div>
  );
}

function editLayer(
  mapId: string,
  layerId: string,
  label: string,
  change: Partial<TileLayer>,
  groupKey?: string,
) {
  const apply = ({ layers }: GameMap) => {
    const layer = layers.find(({ id }) => id === layerId);
    applyChange(layer, change);
  };
  editRecord("maps", mapId, label, apply, groupKey);
}

const showLayer = (mapId: string, layerId: string, visible: boolean) =>
  editLayer(mapId, layerId, "Toggle layer visibility", { visible });

function addDetailsLayer(mapId: string) {
  const id = addLayer();
  if (id) selectLayer(mapId, id);
}

function removeLayer(mapId: string, layerId: string) {
  changeTiles("Delete layer", (map) => removeMapLayer(map, layerId));
  const first = activeMap()?.layers[0];
  if (first) selectLayer(mapId, first.id);
}
