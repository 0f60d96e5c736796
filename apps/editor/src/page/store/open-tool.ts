import { useEditorStore } from "./editor-store";
import { type ToolKind, toolTab } from "./workspace-tabs";

/** Shows the tool with a record of its own; without one, it forgets the one it was opened on. */
export function openTool(kind: ToolKind, resourceId?: string): void {
  useEditorStore.getState().openTab({ ...toolTab(kind), resourceId });
}

/** The record that the tool's tab names. The author comes back to it from other tools. */
export function useOpenedRecord(kind: ToolKind): string | undefined {
  return useEditorStore(({ openTabs }) => openTabs.find((tab) => tab.kind === kind)?.resourceId);
}
