import { useEditorStore } from "../../store/editor-store";
import { useMapEditor } from "../map-editor-state";

/** Takes a snapshot of the project, tool and selection before a press, and returns a function that restores it. */
export function rememberBeforePress(): () => void {
  const before = useEditorStore.getState();
  const { tool, selection, emptied, stampReport } = useMapEditor.getState();
  return () => {
    before.dropEditsSince(before);
    before.setSelectedTile(before.selectedTileId);
    useMapEditor.setState({ tool, selection, emptied, stampReport });
  };
}
