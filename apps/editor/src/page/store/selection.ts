import type { MapEvent } from "@halvane/shared/model/map-events";
import type { GameMap } from "@halvane/shared/model/maps";
import { lastEditedEvent } from "../view-state/edited-events";
import { DATABASE_CATEGORIES } from "./database-categories";
import type { EditorStore } from "./editor-store";
import { tabOnShow } from "./workspace-tabs";

/** The type of a database record. */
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

/** The author's last selection. `selectionOnShow` adapts it to the active tool. */
export type InspectorSelection =
  | { type: "map"; id: string }
  | { type: "event"; mapId: string; id: string }
  | { type: "tile"; mapId: string; x: number; y: number }
  | { type: "asset" | "gui-widget" | RecordKind; id: string };

type Shown = Pick<
  EditorStore,
  "openedProject" | "inspectorSelection" | "openTabs" | "activeTabId" | "activeMapId"
>;

/**
 * The selection that applies to the active tool. On a map: the selection, or the map itself if the selection isn't on
 * it. In the Event Editor: the event being edited. In all other tools, which have no inspector: the selection, unless
 * it is an event.
 */
export function selectionOnShow(state: Shown): InspectorSelection | null {
  const { inspectorSelection: selection, activeMapId } = state;
  const tool = tabOnShow(state)?.kind;
  const map = state.openedProject?.bundle.maps.find(({ id }) => id === activeMapId);
  if (map && tool === "events") {
    const event = editedEvent(map, selection);
    return event ? { type: "event", mapId: map.id, id: event.id } : null;
  }
  if (tool !== "map") return selection?.type === "event" ? null : selection;
  if (!map || !selection) return selection;
  // The event may have been removed by an undo.
  const isHere = isEventOf(map, selection) ? editedEvent(map, selection) : mapOf(selection) === map.id;
  return isHere ? selection : { type: "map", id: map.id };
}

/** The event that the Event Editor shows: the selected one, or the map's first. */
export function editedEvent(map: GameMap, selection: InspectorSelection | null): MapEvent | undefined {
  return isEventOf(map, selection) ? map.events.find(({ id }) => id === selection.id) : map.events[0];
}

function isEventOf(
  map: GameMap,
  selection: InspectorSelection | null,
): selection is Extract<InspectorSelection, { type: "event" }> {
  return selection?.type === "event" && selection.mapId === map.id;
}

type Left = Pick<EditorStore, "openedProject" | "inspectorSelection" | "activeMapId">;

/** The selection on opening the Event Editor: the event selected on the map, or the last edited event of this map. */
export function selectionForEventEditor(state: Left): InspectorSelection | null {
  const { inspectorSelection: selection, activeMapId } = state;
  const map = state.openedProject?.bundle.maps.find(({ id }) => id === activeMapId);
  const written = map?.events.find(({ id }) => id === lastEditedEvent(map.id));
  if (!map || !written || (isEventOf(map, selection) && editedEvent(map, selection))) return selection;
  return { type: "event", mapId: map.id, id: written.id };
}

type LeftDatabase = Pick<
  EditorStore,
  "openedProject" | "inspectorSelection" | "activeDatabaseCategory" | "lastRecords"
>;

/**
 * The selection on opening a database category: the current selection if it belongs to this category, or the record
 * last selected there.
 */
export function selectionForDatabase(state: LeftDatabase): InspectorSelection | null {
  const { openedProject, inspectorSelection: selection, activeDatabaseCategory, lastRecords } = state;
  const category = DATABASE_CATEGORIES.find(({ id }) => id === activeDatabaseCategory);
  if (!openedProject || !category || selection?.type === category.selection) return selection;
  const last = openedProject.bundle.database[category.id].find(
    ({ id }) => id === lastRecords[category.selection],
  );
  return last ? { type: category.selection, id: last.id } : selection;
}

function mapOf(selection: InspectorSelection): string | undefined {
  if (selection.type === "map") return selection.id;
  return "mapId" in selection ? selection.mapId : undefined;
}
