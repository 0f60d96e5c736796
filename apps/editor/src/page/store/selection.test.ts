/*
 * Checks which selection applies to the active tool and which event the Event Editor returns to.
 * The two tables call the pure selection functions with a hand-made state, while the last test
 * drives the real store through tab changes, a deletion, an undo and a reopened project.
 * Remembered events live outside the state that is passed in, so the tests set them with
 * `rememberEvent` first.
 */
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { expect, it } from "vitest";
import type { OpenedProject } from "../../bridge/operations";
import { rememberEvent } from "../view-state/edited-events";
import { useEditorStore } from "./editor-store";
import { type InspectorSelection, selectionForEventEditor, selectionOnShow } from "./selection";
import { toolTab } from "./workspace-tabs";

const village = { id: "map:village", kind: "map", title: "Village", resourceId: "village" } as const;
const openTabs = [village, toolTab("events"), toolTab("database")];
const bundle = {
  maps: [
    { id: "village", events: [{ id: "guide" }, { id: "smith" }] },
    { id: "cave", events: [] },
  ],
};
/**
 * The cast is enough because the selection functions read only the ids of maps and events here.
 */
const openedProject = { bundle } as unknown as OpenedProject;

const keeper: InspectorSelection = { type: "event", mapId: "cave", id: "keeper" };
const smith: InspectorSelection = { type: "event", mapId: "village", id: "smith" };
const guide: InspectorSelection = { type: "event", mapId: "village", id: "guide" };
const sword: InspectorSelection = { type: "item", id: "sword" };
const map: InspectorSelection = { type: "map", id: "village" };

// Columns: title, stored selection, active tab, expected result. For example, `sword` beside the
// events tab is no event of the village, so the result falls back to the village's first event,
// `guide`. On the map tab the same selection becomes the map itself.
it.each<[string, InspectorSelection | null, string, InspectorSelection | null]>([
  ["shows the active map instead of another map's event", keeper, village.id, map],
  ["shows the active map instead of a database record", sword, village.id, map],
  ["shows the active map instead of a deleted event", { ...smith, id: "gone" }, village.id, map],
  ["shows an event of the active map", smith, village.id, smith],
  ["shows nothing without a selection", null, village.id, null],
  ["shows a record beside the database", sword, "database", sword],
  ["shows no event beside the database", smith, "database", null],
  ["shows the selected event beside the event editor", smith, "events", smith],
  ["shows the event editor's event instead of a record", sword, "events", guide],
])("%s", (_, inspectorSelection, activeTabId, shown) => {
  const state = { openedProject, inspectorSelection, openTabs, activeTabId, activeMapId: "village" };
  expect(selectionOnShow(state)).toEqual(shown);
});

it.each<[string, InspectorSelection | null, InspectorSelection]>([
  ["the last edited event of the map if nothing is selected", null, smith],
  ["the last edited event instead of another map's event", keeper, smith],
  [
    "the last edited event instead of another map's event whose id also exists on this map",
    { ...guide, mapId: "cave" },
    smith,
  ],
  ["the last edited event instead of a deleted one", { ...guide, id: "gone" }, smith],
  ["the event that is selected on the map", guide, guide],
])("selects %s on opening the Event Editor", (_, inspectorSelection, shown) => {
  rememberEvent("village", "smith");
  // Remembering an event of the cave afterwards must not displace the village's `smith`: there is
  // one remembered event per map.
  rememberEvent("cave", "keeper");
  const state = { openedProject, inspectorSelection, activeMapId: "village" };
  expect(selectionForEventEditor(state)).toEqual(shown);
});

it("reselects the last edited event of the map, if it still exists", () => {
  const store = useEditorStore.getState;
  const project = { rootPath: "/willow", bundle: createSmallProject(), recoveryAvailable: false };
  store().loadProject(project);
  const [village, cave] = project.bundle.maps;
  const [first, second] = village!.events;
  const writtenOnReturn = () => {
    store().openTab(toolTab("events"));
    const selection = selectionOnShow(store());
    // Leaves the Event Editor again, so that the next call really enters it anew.
    store().openTab(toolTab("database"));
    return selection?.type === "event" ? selection.id : undefined;
  };
  const select = (id: string) =>
    store().setInspectorSelection({ type: "event", mapId: store().activeMapId!, id });

  store().setMap(village!.id);
  rememberEvent(village!.id, second!.id);
  store().setInspectorSelection(sword);
  expect(writtenOnReturn()).toBe(second!.id);
  select(first!.id);
  expect(writtenOnReturn()).toBe(first!.id);

  // Without a selection, only the remembered event counts. While it is deleted, the map's first
  // event is shown, but the memory is kept, so the undo brings the second event back.
  store().setInspectorSelection(null);
  store().mutateBundle("Delete event", ({ maps }) => maps[0]!.events.splice(1, 1));
  expect(writtenOnReturn()).toBe(first!.id);
  store().undo();
  expect(writtenOnReturn()).toBe(second!.id);

  store().setMap(cave!.id);
  expect(writtenOnReturn()).toBe(cave!.events[0]?.id);
  store().setActiveTab(`map:${village!.id}`);
  expect(writtenOnReturn()).toBe(second!.id);
  // The same project with the same ids is loaded again, so getting the first event shows that the
  // remembered one did not outlast the closing.
  store().closeProject();
  store().loadProject(project);
  expect(writtenOnReturn()).toBe(first!.id);
});
