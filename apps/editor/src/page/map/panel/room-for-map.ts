import { useFrame } from "../../frame/frame-store";
import { useMapEditor } from "../map-editor-state";

/** Below this width of the window, the inspector and the layer panel together leave hardly any map. */
const ROOM_FOR_BOTH_PIXELS = 1400;

/** In a narrow window, opening one of the two panels closes the other. Answers how to stop that. */
export function keepRoomForMap(): () => void {
  const isNarrow = () => window.innerWidth < ROOM_FOR_BOTH_PIXELS;
  const makeRoomForInspector = () => {
    if (useFrame.getState().showInspector && isNarrow()) useMapEditor.setState({ showLayers: false });
  };
  makeRoomForInspector();
  window.addEventListener("resize", makeRoomForInspector);
  const stops = [
    () => window.removeEventListener("resize", makeRoomForInspector),
    useFrame.subscribe((_, before) => {
      if (!before.showInspector) makeRoomForInspector();
    }),
    useMapEditor.subscribe((state, before) => {
      if (state.showLayers && !before.showLayers && isNarrow()) useFrame.getState().setShowInspector(false);
    }),
  ];
  return () => {
    for (const stop of stops) stop();
  };
}
