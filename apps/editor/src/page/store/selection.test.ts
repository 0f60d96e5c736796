import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { expect, it } from "vitest";
import type { OpenedProject } from "../../bridge/operations";
import { rememberEvent } from "../view-state/edited-events";
import { useEditorStore } from "./editor-store";
import { type InspectorSelection, selectionOnShow, selectionToWrite } from "./selection";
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
  ["so does an event that is gone", { ...smith, id: "gone" }, village.id, map],
  ["an event of the map stays", smith, village.id, smith],
  ["no selection stays none", null, village.id, null],
  ["a record stays in the database", sword, "database", sword],
  ["an event isn't on show in the database", smith, "database", null],
  ["the event that is being written stays", smith, "events", smith],
  ["anything else gives way to the event that the event editor shows", sword, "events", guide],
])("%s", (_, inspectorSelection, activeTabId, shown) => {
  const state = { openedProject, inspectorSelection, openTabs, activeTabId, activeMapId: "village" };
  expect(selectionOnShow(state)).toEqual(shown);
});

it.each<[string, InspectorSelection | null, InspectorSelection]>([
  ["the event that was written last on the map, with nothing selected", null, smith],
  ["it, whatever event is selected on another map", keeper, smith],
  ["it, also when that event has the id of one of this map", { ...guide, mapId: "cave" }, smith],
  ["it, in place of an event that is gone", { ...guide, id: "gone" }, smith],
  ["the event that the author has selected on the map itself", guide, guide],
])("selects %s on opening the Event Editor", (_, inspectorSelection, shown) => {
  rememberEvent("village", "smith");
  rememberEvent("cave", "keeper");
  const state = { openedProject, inspectorSelection, activeMapId: "village" };
  expect(selectionToWrite(state)).toEqual(shown);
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

  store().setInspectorSelection(null);
  store().mutateBundle("Delete event", ({ maps }) => maps[0]!.events.splice(1, 1));
  expect(writtenOnReturn()).toBe(first!.id);
  store().undo();
  expect(writtenOnReturn()).toBe(second!.id);

  store().setMap(cave!.id);
  expect(writtenOnReturn()).toBe(cave!.events[0]?.id);
  store().setActiveTab(`map:${village!.id}`);
  expect(writtenOnReturn()).toBe(second!.id);
  store().closeProject();
  store().loadProject(project);
  expect(writtenOnReturn()).toBe(first!.id);
});
