import type { GameMap } from "@halvane/shared/model/maps";
import { useRef } from "react";
import { useListMemory } from "../../view-state/list-memory";
import { regionColor } from "../drawing/region-colors";
import { useMapEditor } from "../map-editor-state";
import { SidePanelHeading } from "../side-panel-heading";
import "./region-palette.css";

const REGION_TOOL_PRESETS = [0, 1, 2, 3, 4, 5, 6, 7, 8];

export function RegionPalette({ map }: { map: GameMap }) {
  const selectedRegionId = useMapEditor((state) => state.selectedRegionId);
  const roofIds = new Set(map.roofRegions.map((roof) => roof.regionId));

  const list = useRef<HTMLDivElement>(null);
  useListMemory(list, "regions", selectedRegionId);

  return (
    <>
      <SidePanelHeading eyebrow="Regions" title={map.name} />
      <div ref={list} className="region-list stack">
        {REGION_TOOL_PRESETS.map((id) => (
          <button
            key={id}
            type="button"
            className="list-item"
            aria-pressed={id === selectedRegionId}
            title={tooltipOf(id, roofIds.has(id))}
            onClick={() => useMapEditor.setState({ selectedRegionId: id })}
          >
            <span
              className={`region-swatch ${roofIds.has(id) ? "roof" : ""}`}
              style={{ background: id === 0 ? undefined : regionColor(id, 0.85) }}
            >
              {id === 0 && "∅"}
            </span>
            {id === 0 ? "Clear" : `Region ${id}`}
            {roofIds.has(id) && <span className="badge">roof</span>}
          </button>
        ))}
      </div>
      <p className="panel-note">
        Paint region ids onto the map grid. Ids listed under "Roof fading regions" in the map inspector fade
        foreground tiles while the player stands beneath them.
      </p>
    </>
  );
}

function tooltipOf(id: number, isRoof: boolean): string {
  if (id === 0) return "Clear the region from painted tiles";
  return isRoof ? `Paint region ${id} (roof fading region)` : `Paint region ${id}`;
}
