import { rememberEvent } from "../view-state/edited-events";
import { useEditorStore } from "./editor-store";
import { toolTab } from "./workspace-tabs";

/**
 * Shows the event in the event editor, which has the events of the active map: on the page where the author left it,
 * unless another one is meant.
 */
export function openEvent(mapId: string, eventId: string, pageIndex?: number): void {
  const { activeMapId, setMap, setInspectorSelection, openTab } = useEditorStore.getState();
  if (mapId !== activeMapId) setMap(mapId);
  setInspectorSelection({ type: "event", mapId, id: eventId });
  rememberEvent(mapId, eventId, pageIndex);
  openTab(toolTab("events"));
}
