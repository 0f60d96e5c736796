import { rememberEvent } from "../view-state/edited-events";
import { untickAllLists } from "../view-state/ticked-commands";
import { useEditorStore } from "./editor-store";
import { toolTab } from "./workspace-tabs";

/**
 * Shows the event in the event editor, which has the events of the active map: on the page where the author left it,
 * unless another one is meant. Nothing in it is ticked: keys mean the event, or the command that is shown with it.
 */
export function openEvent(mapId: string, eventId: string, pageIndex?: number): void {
  const { activeMapId, setMap, setInspectorSelection, openTab } = useEditorStore.getState();
  if (mapId !== activeMapId) setMap(mapId);
  setInspectorSelection({ type: "event", mapId, id: eventId });
  rememberEvent(mapId, eventId, pageIndex);
  untickAllLists();
  openTab(toolTab("events"));
}
