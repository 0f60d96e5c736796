import type { EditorStore } from "./editor-store";

/** A database record, by the kind that the database editor gives it. */
export type RecordKind =
  | "actor"
  | "enemy"
  | "troop"
  | "skill"
  | "item"
  | "status"
  | "battleAnimation"
  | "element"
  | "formation"
  | "quest"
  | "switch"
  | "variable";

/** What the author selected last; `selectionOnShow` tells what the inspector makes of it. */
export type InspectorSelection =
  | { type: "map"; id: string }
  | { type: "event"; mapId: string; id: string }
  | { type: "tile"; mapId: string; x: number; y: number }
  | { type: "asset" | "gui-widget" | RecordKind; id: string };

/** Beside a map, a selection on another map gives way to the map itself. */
export function selectionOnShow({
  inspectorSelection: selection,
  openTabs,
  activeTabId,
  activeMapId,
}: Pick<
  EditorStore,
  "inspectorSelection" | "openTabs" | "activeTabId" | "activeMapId"
>): InspectorSelection | null {
  const isBesideMap = openTabs.some(({ id, kind }) => id === activeTabId && kind === "map");
  const selectedMapId = selection && mapOf(selection);
  if (!isBesideMap || !activeMapId || !selectedMapId || selectedMapId === activeMapId) return selection;
  return { type: "map", id: activeMapId };
}

function mapOf(selection: InspectorSelection): string | undefined {
  if (selection.type === "map") return selection.id;
  return "mapId" in selection ? selection.mapId : undefined;
}
