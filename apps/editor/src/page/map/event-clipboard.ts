import { addMapEvent } from "@halvane/shared/maps/cell-edits";
import type { Cell } from "@halvane/shared/maps/cells";
import { copyEvents } from "@halvane/shared/maps/copy-events";
import type { MapEvent } from "@halvane/shared/model/map-events";
import type { GameMap } from "@halvane/shared/model/maps";
import { createId } from "@halvane/shared/model/record-ids";
import { nameOfCopy } from "@halvane/shared/model/record-names";
import { useFrame } from "../frame/frame-store";
import { useEditorStore } from "../store/editor-store";
import { selectionOnShow } from "../store/selection";
import { eventAt } from "./events/event-meant";
import { activeMap, mutateCanvasMap } from "./painting/edit-active-map";

/** The event that the inspector shows beside the map: nothing else there tells which one is selected. */
export function eventOnShow(): MapEvent | undefined {
  const state = useEditorStore.getState();
  const selection = selectionOnShow(state);
  const isMapShown = state.openTabs.find(({ id }) => id === state.activeTabId)?.kind === "map";
  return isMapShown && useFrame.getState().showInspector && selection?.type === "event"
    ? activeMap()?.events.find(({ id }) => id === selection.id)
    : undefined;
}

export function takeEventAway({ id }: MapEvent): void {
  mutateCanvasMap("Cut event", (map) => ({ ...map, events: map.events.filter((event) => event.id !== id) }));
  useEditorStore.getState().setInspectorSelection(null);
}

/**
 * Puts it on the cell, or on the next free one of its row, and selects it. What was cut comes back as itself, so that the
 * commands that name it still find it.
 */
export function pasteEvent(event: MapEvent, cell: Cell): void {
  const map = activeMap();
  if (!map) return;
  const isNameTaken = map.events.some(({ name }) => name === event.name);
  // Quests tell people on all maps apart by their ids.
  const { maps } = useEditorStore.getState().openedProject!.bundle;
  const isThere = maps.some(({ events }) => events.some(({ id }) => id === event.id));
  const [copy] = copyEvents([event], ({ id }) => (isThere ? createId("event") : id));
  const pasted = {
    ...copy!,
    ...freeCell(map, cell),
    name: isNameTaken ? nameOfCopy(event.name) : event.name,
  };
  mutateCanvasMap("Paste event", (current) => addMapEvent(current, pasted));
  useEditorStore.getState().setInspectorSelection({ type: "event", mapId: map.id, id: pasted.id });
}

/** The pointer may have rested since a larger map was on show. */
function freeCell(map: GameMap, cell: Cell): Cell {
  const y = Math.min(cell.y, map.height - 1);
  const x = Math.min(cell.x, map.width - 1);
  const isFree = (column: number) => !eventAt(map, { x: column, y });
  const columns = [...Array(map.width).keys()];
  const free = columns.slice(x).find(isFree) ?? columns.slice(0, x).findLast(isFree);
  return { x: free ?? x, y };
}
