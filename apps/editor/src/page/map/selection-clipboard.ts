import type { Cell } from "@halvane/shared/maps/cells";
import { contains } from "@halvane/shared/maps/map-points";
import { clearMapRegion } from "@halvane/shared/maps/regions";
import { useEditorStore } from "../store/editor-store";
import { copyPiece, pastePiece } from "./copied-piece";
import { eventOnShow, pasteEvent, takeEventAway } from "./event-clipboard";
import { type MapEditorState, type Selection, useMapEditor } from "./map-editor-state";
import { activeMap, applyMapOperation, changeTiles } from "./painting/edit-active-map";

const editor = useMapEditor.getState;

/** The selected piece of a map, while that map and the Select tool are open: what isn't seen can't be cut or deleted. */
export function selectionOn(
  mapId: string | null,
  { tool, selection }: Pick<MapEditorState, "tool" | "selection">,
): Selection | null {
  return tool === "marquee" && selection?.mapId === mapId ? selection : null;
}

export function useSelection(): Selection | null {
  const mapId = useEditorStore((state) => state.activeMapId);
  return useMapEditor((state) => selectionOn(mapId, state));
}

/** Nothing while another tool covers the map. */
function shownSelection(): Selection | null {
  const { openTabs, activeTabId, activeMapId } = useEditorStore.getState();
  const isMapShown = openTabs.find((tab) => tab.id === activeTabId)?.kind === "map";
  return isMapShown ? selectionOn(activeMapId, editor()) : null;
}

export const hasSelection = () => shownSelection() !== null;

export function copySelection(): boolean {
  const map = activeMap();
  const selection = shownSelection();
  // Nothing where the map has become smaller than the selection was.
  const copiedPiece = map && selection && copyPiece(map, selection);
  if (copiedPiece) useMapEditor.setState({ copiedPiece, copiedEvent: null });
  return Boolean(copiedPiece);
}

/** The Select tool means its area, every other one the event that the inspector shows. */
const eventToCopy = () => (editor().tool === "marquee" ? undefined : eventOnShow());

export const canCopy = () => eventToCopy() !== undefined || hasSelection();

export function copyOnShow(): void {
  const copiedEvent = eventToCopy();
  if (copiedEvent) useMapEditor.setState({ copiedEvent, copiedPiece: null });
  else copySelection();
}

export function cutOnShow(): void {
  const event = eventToCopy();
  if (event) {
    copyOnShow();
    takeEventAway(event);
  } else cutSelection();
}

export function cutSelection() {
  if (copySelection()) clearSelection("Cut selection");
}

/** With it goes the selection: a second press, in haste, would take away the ground below what the first one took. */
export function clearSelection(label = "Clear selection") {
  const selection = shownSelection();
  if (!selection) return;
  changeTiles(label, (map) => clearMapRegion(map, selection));
  useMapEditor.setState({ selection: null, emptied: selection });
}

export function pasteClip() {
  const { copiedPiece, copiedEvent, pointer } = editor();
  const { addOutput } = useEditorStore.getState();
  if (copiedEvent && pointer) return pasteEvent(copiedEvent, pointer);
  if (copiedEvent) return addOutput("info", "Point at the map and press Ctrl+V.");
  if (!copiedPiece) return;
  const place = placeToPaste(copiedPiece.area);
  if (!place) return addOutput("info", "Point at the map and press Ctrl+V, or select where the piece goes.");
  applyMapOperation("Paste selection", (map) => pastePiece(map, copiedPiece, place.x, place.y));
  if (activeMap()?.tilesetId === copiedPiece.tilesetId) return;
  addOutput("info", "The pasted piece comes from a map with another tileset, so it can look different here.");
}

/** The pointed cell; the corner of what was selected for the piece since it was copied, if that is pointed at. */
function placeToPaste(copiedArea: Selection): Cell | null {
  const { pointer } = editor();
  const selection = shownSelection();
  const target = selection === copiedArea ? null : selection;
  return !pointer || (target && contains(target, pointer)) ? target : pointer;
}

export const deselect = () => useMapEditor.setState({ selection: null });
