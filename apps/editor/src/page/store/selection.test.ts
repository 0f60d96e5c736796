import { expect, it } from "vitest";
import type { OpenedProject } from "../../bridge/operations";
import { type InspectorSelection, selectionOnShow } from "./selection";
import { toolTab } from "./workspace-tabs";

const village = { id: "map:village", kind: "map", title: "Village", resourceId: "village" } as const;
const openTabs = [village, toolTab("events"), toolTab("database")];
const bundle = {
  maps: [
    { id: "village", events: [{ id: "guide" }, { id: "smith" }] },
    { id: "cave", events: [] },
  ],
};
const openedProject = { bundle } as unknown as OpenedProject;

const keeper: InspectorSelection = { type: "event", mapId: "cave", id: "keeper" };
const smith: InspectorSelection = { type: "event", mapId: "village", id: "smith" };
const guide: InspectorSelection = { type: "event", mapId: "village", id: "guide" };
const sword: InspectorSelection = { type: "item", id: "sword" };
const map: InspectorSelection = { type: "map", id: "village" };

it.each<[string, InspectorSelection | null, string, InspectorSelection | null]>([
  ["an event of another map gives way to the map on show", keeper, village.id, map],
  ["so does a record of the database", sword, village.id, map],
  ["an event of the map stays", smith, village.id, smith],
  ["no selection stays none", null, village.id, null],
  ["a record stays in the database", sword, "database", sword],
  ["the event that is being written stays", smith, "events", smith],
  ["anything else gives way to the event that the event editor shows", sword, "events", guide],
])("%s", (_, inspectorSelection, activeTabId, shown) => {
  const state = { openedProject, inspectorSelection, openTabs, activeTabId, activeMapId: "village" };
  expect(selectionOnShow(state)).toEqual(shown);
});
