import { useEditorStore } from "./editor-store";
import { toolTab } from "./workspace-tabs";

/** Shows the event in the event editor, which has the events of the active map. */
export function openEvent(mapId: string, eventId: string): void {
  const { activeMapId, setMap, setInspectorSelection, openTab } = useEditorStore.getState();
  if (mapId !== activeMapId) setMap(mapId);
  setInspectorSelection({ type: "event", mapId, id: eventId });
  openTab(toolTab("events"));
}
