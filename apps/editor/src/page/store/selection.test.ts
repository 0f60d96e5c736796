import { expect, it } from "vitest";
import { type InspectorSelection, selectionOnShow } from "./selection";
import { toolTab } from "./workspace-tabs";

const village = { id: "map:village", kind: "map", title: "Village", resourceId: "village" } as const;
const openTabs = [village, toolTab("events")];
const keeper: InspectorSelection = { type: "event", mapId: "cave", id: "keeper" };

it.each<[string, InspectorSelection | null, string, InspectorSelection | null]>([
  [
    "an event of another map gives way to the map on show",
    keeper,
    village.id,
    { type: "map", id: "village" },
  ],
  ["the event that is being written stays", keeper, "events", keeper],
  ["no selection stays none", null, village.id, null],
])("%s", (_, inspectorSelection, activeTabId, shown) => {
  expect(selectionOnShow({ inspectorSelection, openTabs, activeTabId, activeMapId: "village" })).toEqual(
    shown,
  );
});
