import { useEditorStore } from "../../store/editor-store";
import { useMapEditor } from "../map-editor-state";

/** Remembers how everything is before a press, and answers how to make it so again. */
export function rememberBeforePress(): () => void {
  const before = useEditorStore.getState();
  const { tool, selection, emptied, stampReport } = useMapEditor.getState();
  return () => {
    before.dropEditsSince(before);
    before.setSelectedTile(before.selectedTileId);
    useMapEditor.setState({ tool, selection, emptied, stampReport });
  };
}
