import { clearMapRegion } from "@halvane/shared/maps/regions";
import { useEditorStore } from "../store/editor-store";
import { copyPiece, pastePiece } from "./copied-piece";
import { useMapEditor } from "./map-editor-state";
import { activeMap, applyMapOperation } from "./painting/edit-active-map";

const editor = useMapEditor.getState;

/** Whether the author sees a selected piece of map. */
export function hasSelection(): boolean {
  const { openTabs, activeTabId } = useEditorStore.getState();
  return editor().selection !== null && openTabs.find((tab) => tab.id === activeTabId)?.kind === "map";
}

export function copySelection() {
  const { selection } = editor();
  const map = activeMap();
  const copiedPiece = map && selection && copyPiece(map, selection);
  // A selection kept from a larger map may lie beside this one: what was copied before stays.
  if (copiedPiece) useMapEditor.setState({ copiedPiece });
}

export function cutSelection() {
  copySelection();
  clearSelection("Cut selection");
}

export function pasteClip() {
  const { selection, copiedPiece } = editor();
  if (!selection || !copiedPiece) return;
  applyMapOperation("Paste selection", (map) => pastePiece(map, copiedPiece, selection.x, selection.y));
  if (activeMap()?.tilesetId === copiedPiece.tilesetId) return;
  useEditorStore
    .getState()
    .addOutput(
      "info",
      "The pasted piece comes from a map with another tileset, so it can look different here.",
    );
}

export function clearSelection(label = "Clear selection") {
  const { selection } = editor();
  if (selection) applyMapOperation(label, (map) => clearMapRegion(map, selection));
}

export const deselect = () => useMapEditor.setState({ selection: null });
