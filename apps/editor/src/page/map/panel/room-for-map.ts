import { useWorkbench } from "../../workbench/workbench-store";
import { useMapEditor } from "../map-editor-state";

/** In narrower windows, the inspector and the layer panel together leave hardly any room for the map. */
const ROOM_FOR_BOTH_PIXELS = 1400;

/** False in unit tests, which have no window. */
const isNarrow = () => globalThis.innerWidth < ROOM_FOR_BOTH_PIXELS;

/** Opens "Layers & settings", even while a map is being opened. Scrolls to the given section. */
export function showLayerPanel(section?: string): void {
  if (isNarrow()) useWorkbench.getState().setShowInspector(false);
  useMapEditor.setState(({ openSections }) => ({
    showLayers: true,
    ...(section && { openSections: new Set([...openSections, section]), wantedSection: section }),
  }));
}

/**
 * In a narrow window, closes the layer panel when the inspector opens, and vice versa. Returns a function that stops
 * this.
 */
export function keepRoomForMap(): () => void {
  const makeRoomForInspector = () => {
    if (useWorkbench.getState().showInspector && isNarrow()) useMapEditor.setState({ showLayers: false });
  };
  makeRoomForInspector();
  window.addEventListener("resize", makeRoomForInspector);
  const stops = [
    () => window.removeEventListener("resize", makeRoomForInspector),
    useWorkbench.subscribe((_, before) => {
      if (!before.showInspector) makeRoomForInspector();
    }),
    useMapEditor.subscribe((state, before) => {
      if (state.showLayers && !before.showLayers && isNarrow())
        useWorkbench.getState().setShowInspector(false);
    }),
  ];
  return () => {
    for (const stop of stops) stop();
  };
}
