import { useMapEditor } from "../../map/map-editor-state";
import { TOOLS } from "../../map/painting/tools";
import { showLayerPanel } from "../../map/panel/room-for-map";
import { useEditorStore } from "../../store/editor-store";
import { tabOnShow } from "../../store/workspace-tabs";
import { ACTIONS } from "../actions";
import type { PaletteCommand } from "./commands";

/** The commands for the map tools, the layer panel and the map's properties. */
export function mapCommands(): PaletteCommand[] {
  return [
    ...TOOLS.map(({ id, label, key, purpose }) => ({
      id: `map-tool-${id}`,
      label: `${label} tool`,
      detail: `Map · ${purpose} · ${key}`,
      opensEditor: true,
      run: () => withMapOpen(() => useMapEditor.setState({ tool: id })),
    })),
    {
      id: "map-layers",
      label: "Layers & settings",
      detail: "Map · music · weather · lighting · encounters · size",
      opensEditor: true,
      run: () => withMapOpen(showLayerPanel),
    },
    {
      id: "map-properties",
      label: ACTIONS.mapProperties.label,
      detail: "Map · battle background · parallax · roofs · size",
      opensEditor: true,
      run: ACTIONS.mapProperties.run,
    },
  ];
}

/** Opens the active map first if another tool is open. */
function withMapOpen(run: () => void) {
  const state = useEditorStore.getState();
  if (tabOnShow(state)?.kind !== "map" && state.activeMapId) state.setMap(state.activeMapId);
  run();
}
