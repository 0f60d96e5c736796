import type { EditorStore } from "../store/editor-store";
import { tabOnShow } from "../store/workspace-tabs";

/** The inspector is only available beside maps and events. */
export function inspectorFitsTab(state: EditorStore): boolean {
  const kind = tabOnShow(state)?.kind;
  return kind === "map" || kind === "events";
}
