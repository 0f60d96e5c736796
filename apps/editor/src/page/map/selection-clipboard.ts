import { clearMapRegion } from "@halvane/shared/maps/regions";
import type { GameMap } from "@halvane/shared/model/maps";
import { useEditorStore } from "../store/editor-store";
import { type CopiedPiece, copyPiece, leavesGap, pastePiece } from "./copied-piece";
import { useMapEditor } from "./map-editor-state";
import { activeMap, applyMapOperation } from "./painting/edit-active-map";

const editor = useMapEditor.getState;

/** Whether the author sees a selected piece of map. */
export function hasSelection(): boolean {
  const { openTabs, activeTabId } = useEditorStore.getState();
  return editor().selection !== null && openTabs.find((tab) => tab.id === activeTabId)?.kind === "map";
}

/** Nothing where a selection kept from a larger map lies beside this one. */
function selectedPiece(map: GameMap): CopiedPiece | null {
  const { selection } = editor();
  return selection && copyPiece(map, selection);
}

export function copySelection() {
  const map = activeMap();
  const copiedPiece = map && selectedPiece(map);
  if (copiedPiece) useMapEditor.setState({ copiedPiece });
}

export function cutSelection() {
  const map = activeMap();
  const copiedPiece = map && selectedPiece(map);
  // The second press of a double click finds a gap, which must not replace what the first one cut.
  if (!copiedPiece || !leavesGap(map, copiedPiece)) return;
  useMapEditor.setState({ copiedPiece });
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
