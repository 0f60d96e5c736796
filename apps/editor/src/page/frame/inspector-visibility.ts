import type { EditorStore } from "../store/editor-store";

/** The inspector shows beside maps and events only. */
export function inspectorFitsTab({ openTabs, activeTabId }: EditorStore): boolean {
  const kind = openTabs.find((tab) => tab.id === activeTabId)?.kind;
  return kind === "map" || kind === "events";
}
