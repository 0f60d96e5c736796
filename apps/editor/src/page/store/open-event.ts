import { useEditorStore } from "./editor-store";
import { toolTab } from "./workspace-tabs";

/** Shows the event in the event editor. */
export function openEvent(mapId: string, eventId: string): void {
  const { setInspectorSelection, openTab } = useEditorStore.getState();
  setInspectorSelection({ type: "event", mapId, id: eventId });
  openTab(toolTab("events"));
}
