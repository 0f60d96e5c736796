import type { GameMap } from "@halvane/shared/model/maps";
import { useRef } from "react";
import { leaveOnEnter } from "../../form/leave-on-enter";
import { useEditorStore } from "../../store/editor-store";
import { useScrollMemory } from "../../view-state/scroll-memory";
import type { TilePictures } from "../drawing/tile-pictures";
import { LightingSection, MusicSection, WeatherSection } from "./atmosphere-sections";
import { EncountersSection } from "./encounters-section";
import { LayerControls, LayerList } from "./layer-list";
import { MapSection } from "./map-section";
import { MinimapSection } from "./minimap-section";
import { SelectionSection } from "./selection-section";
import { ToolOptionsSection } from "./tool-options-section";
import "./layer-panel.css";

/** The panel "Layers & settings". */
export function LayerPanel({ map, tiles }: { map: GameMap; tiles: TilePictures }) {
  const activeLayerId = useEditorStore((state) => state.activeLayerId);
  const activeLayer = map.layers.find((layer) => layer.id === activeLayerId);
  const sections = useRef<HTMLDivElement>(null);
  useScrollMemory(sections, "map settings");
  return (
    <aside className="layer-panel" aria-label="Layers & settings" onKeyDown={leaveOnEnter}>
      <LayerList map={map} />
      <div ref={sections} className="panel-sections">
        <SelectionSection />
        <ToolOptionsSection />
        <MinimapSection map={map} tiles={tiles} />
        <MusicSection map={map} />
        <WeatherSection map={map} />
        <LightingSection map={map} />
        <EncountersSection map={map} />
        <MapSection map={map} tileset={tiles.tileset} />
      </div>
      {activeLayer && <LayerControls key={activeLayer.id} map={map} layer={activeLayer} />}
    </aside>
  );
}
