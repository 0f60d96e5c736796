import type { MapStamp } from "@halvane/shared/model/map-stamps";
import { Button } from "../../form/button";
import { Checkbox, Select, Slider } from "../../form/controls";
import { useMapEditor } from "../map-editor-state";
import { TOOLS } from "../painting/tools";
import { eventsOf, sizeOf } from "../stamps/stamp-browser";
import { MAX_ZOOM, MIN_ZOOM, ZOOM_STEP } from "../view/zoom";
import { ToolIcon } from "./tool-icon";
import "./map-toolbar.css";

const BRUSH_SIZES = [1, 2, 3, 4, 5];

const set = useMapEditor.setState;

interface MapToolbarProps {
  selectedStamp: MapStamp | undefined;
  /** The stamp's name in the stamp list. */
  stampName: string | undefined;
}

export function MapToolbar({ selectedStamp, stampName }: MapToolbarProps) {
  const tool = useMapEditor((state) => state.tool);
  const brushSize = useMapEditor((state) => state.brushSize);
  const showGrid = useMapEditor((state) => state.showGrid);
  const showCollision = useMapEditor((state) => state.showCollision);
  const showLayers = useMapEditor((state) => state.showLayers);
  const stampNote =
    selectedStamp && `${stampName} — ${sizeOf(selectedStamp)}${eventsOf(selectedStamp, ", ")}`;

  return (
    <div className="map-toolbar" role="toolbar" aria-label="Map tools">
      <div className="map-tools">
        {TOOLS.map(({ id, label, key }) => (
          <button
            key={id}
            type="button"
            className="map-tool"
            aria-pressed={id === tool}
            title={`${label} (${key})`}
            onClick={() => set({ tool: id })}
          >
            <ToolIcon tool={id} />
            {label}
          </button>
        ))}
      </div>
      <div className="map-options row">
        {/* A stamp has its own size, so its size is shown in place of the brush size. */}
        {tool === "stamp" && stampNote ? (
          <span className="stamp-note ellipsis" title={stampNote}>
            {stampNote}
          </span>
        ) : (
          <span className="brush-size">
            Brush
            <Select
              aria-label="Brush size"
              value={brushSize}
              onChange={({ target }) => set({ brushSize: Number(target.value) })}
            >
              {BRUSH_SIZES.map((size) => (
                <option key={size} value={size}>
                  {size} × {size}
                </option>
              ))}
            </Select>
          </span>
        )}
        <ZoomControls />
        <span className="map-overlays">
          <Checkbox label="Grid" checked={showGrid} onChange={(showGrid) => set({ showGrid })} />
          <Checkbox
            label="Collision"
            checked={showCollision}
            onChange={(showCollision) => set({ showCollision })}
          />
        </span>
        <Button small aria-pressed={showLayers} onClick={() => set({ showLayers: !showLayers })}>
          Layers &amp; settings
        </Button>
      </div>
    </div>
  );
}

function ZoomControls() {
  const zoom = useMapEditor((state) => state.zoom);
  return (
    <>
      <span className="zoom-control">
        Zoom
        <Slider
          aria-label="Map zoom"
          min={MIN_ZOOM}
          max={MAX_ZOOM}
          step={ZOOM_STEP}
          value={zoom}
          onChange={({ target }) => set({ zoom: Number(target.value), autoFit: false })}
        />
        <output>{Math.round(zoom * 100)}%</output>
      </span>
      <Button small title="Fit the whole map in the canvas" onClick={fitMap}>
        Fit map
      </Button>
    </>
  );
}

/** Fits the map even if `autoFit` is already on, because the author may have scrolled since. */
function fitMap() {
  set({ autoFit: false });
  set({ autoFit: true });
}
