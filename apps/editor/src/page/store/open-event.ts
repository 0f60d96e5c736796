import { rememberEvent } from "../view-state/edited-events";
import { untickAllLists } from "../view-state/ticked-commands";
import { useEditorStore } from "./editor-store";
import { toolTab } from "./workspace-tabs";

/**
 * Opens the event in the Event Editor and makes its map active. Shows the page that the author last edited, unless
 * `pageIndex` is given. Unticks all commands, so that keyboard shortcuts don't apply to commands that were ticked
 * earlier.
 */
export function openEvent(mapId: string, eventId: string, pageIndex?: number): void {
  const { activeMapId, setMap, setInspectorSelection, openTab } = useEditorStore.getState();
  if (mapId !== activeMapId) setMap(mapId);
  setInspectorSelection({ type: "event", mapId, id: eventId });
  rememberEvent(mapId, eventId, pageIndex);
  untickAllLists();
  openTab(toolTab("events"));
}
