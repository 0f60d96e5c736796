import type { EditorStore } from "../store/editor-store";
import { tabOnShow } from "../store/workspace-tabs";

/** The inspector shows beside maps and events only. */
export function inspectorFitsTab(state: EditorStore): boolean {
  const kind = tabOnShow(state)?.kind;
  return kind === "map" || kind === "events";
}
