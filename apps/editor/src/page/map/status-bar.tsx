import type { GameMap } from "@halvane/shared/model/maps";
import { useEditorStore } from "../store/editor-store";
import { useMapEditor } from "./map-editor-state";

export function MapStatusBar({ map }: { map: GameMap }) {
  const pointer = useMapEditor((state) => state.pointer);
  const tool = useMapEditor((state) => state.tool);
  const activeLayerId = useEditorStore((state) => state.activeLayerId);
  const layer = map.layers.find((candidate) => candidate.id === activeLayerId);
  return (
    <footer className="map-status">
      <span>
        {map.width} × {map.height} tiles · {map.tileWidth}px
      </span>
      <span>{pointer ? `x ${pointer.x}, y ${pointer.y}` : "Move over the map"}</span>
      <span>{tool}</span>
      {layer && (
        <span className={layer.locked ? "locked-layer" : ""}>
          {layer.locked ? `${layer.name} is locked` : layer.name}
        </span>
      )}
    </footer>
  );
}
