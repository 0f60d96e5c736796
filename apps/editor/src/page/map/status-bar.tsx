import type { Cell } from "@halvane/shared/maps/cells";
import { regionFromCorners } from "@halvane/shared/maps/map-points";
import type { GameMap } from "@halvane/shared/model/maps";
import { useEditorStore } from "../store/editor-store";
import { useMapEditor } from "./map-editor-state";

export function MapStatusBar({ map }: { map: GameMap }) {
  const pointer = useMapEditor((state) => state.pointer);
  const spanStart = useMapEditor((state) => state.spanStart);
  const tool = useMapEditor((state) => state.tool);
  const activeLayerId = useEditorStore((state) => state.activeLayerId);
  const layer = map.layers.find((candidate) => candidate.id === activeLayerId);
  return (
    <footer className="map-status">
      <span>
        {map.width} × {map.height} tiles · {map.tileWidth}px
      </span>
      <span>{pointer ? `x ${pointer.x}, y ${pointer.y}` : "Move over the map"}</span>
      {pointer && spanStart && <span>{spanSize(spanStart, pointer)}</span>}
      <span>{tool}</span>
      {layer && (
        <span className={layer.locked ? "locked-layer" : ""}>
          {layer.locked ? `${layer.name} is locked` : layer.name}
        </span>
      )}
    </footer>
  );
}

function spanSize(start: Cell, end: Cell): string {
  const { width, height } = regionFromCorners(start.x, start.y, end.x, end.y);
  return `${width} × ${height}`;
}
