import { clearMapRegion, copyMapRegion, pasteMapRegion } from "@halvane/shared/maps/regions";
import { useEditorStore } from "../store/editor-store";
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
  if (map && selection) useMapEditor.setState({ mapClip: copyMapRegion(map, selection) ?? null });
}

export function cutSelection() {
  copySelection();
  clearSelection("Cut selection");
}

export function pasteClip() {
  const { selection, mapClip } = editor();
  if (!selection || !mapClip) return;
  applyMapOperation("Paste selection", (map) => pasteMapRegion(map, mapClip, selection.x, selection.y));
}

export function clearSelection(label = "Clear selection") {
  const { selection } = editor();
  if (selection) applyMapOperation(label, (map) => clearMapRegion(map, selection));
}

export const deselect = () => useMapEditor.setState({ selection: null });
