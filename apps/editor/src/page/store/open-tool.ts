import { useEditorStore } from "./editor-store";
import { type ToolKind, toolTab } from "./workspace-tabs";

/** Opens the tool's tab on a record. Without an id, the tab's previous record is cleared. */
export function openTool(kind: ToolKind, resourceId?: string): void {
  useEditorStore.getState().openTab({ ...toolTab(kind), resourceId });
}

/** The record that the tool's tab was opened on. It is kept while the author works in other tools. */
export function useOpenedRecord(kind: ToolKind): string | undefined {
  return useEditorStore(({ openTabs }) => openTabs.find((tab) => tab.kind === kind)?.resourceId);
}
