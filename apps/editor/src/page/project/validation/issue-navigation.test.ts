import { PROJECT_FAULTS } from "@halvane/shared/fixtures/project-faults";
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import type { EventCommand } from "@halvane/shared/model/commands";
import { validateProject } from "@halvane/shared/validation/validate-project";
import { beforeEach, expect, it } from "vitest";
import { positionIn, useStudio } from "../../animation/studio-state";
import { useWantedCommand } from "../../events/commands/wanted-command";
import { useMapEditor } from "../../map/map-editor-state";
import { useEditorStore } from "../../store/editor-store";
import { useSelectedTiles } from "../../tilesets/tile-selection";
import { rememberEvent, shownPage } from "../../view-state/edited-events";
import { useWorkbench } from "../../workbench/workbench-store";
import { issueNavigation } from "./issue-navigation";

const store = useEditorStore.getState;

beforeEach(() => {
  const bundle = createSmallProject();
  const [village] = bundle.maps;
  village!.name = "Town";
  village!.events[0]!.name = "Door";
  village!.events[1]!.name = "Door 2";
  bundle.maps[1]!.name = "Town 2";
  bundle.gui[0]!.name = "Settings menu";
  store().loadProject({ rootPath: "/willow", bundle, recoveryAvailable: false });
});

function openAt(location: string, id = "x") {
  const { bundle } = store().openedProject!;
  issueNavigation(bundle, { id, severity: "error", location, message: "", suggestion: "" })!();
  const { activeTabId, openTabs, inspectorSelection, activeDatabaseCategory } = store();
  const tab = openTabs.find(({ id }) => id === activeTabId)!;
  return { kind: tab.kind, resourceId: tab.resourceId, inspectorSelection, activeDatabaseCategory };
}

/** The visible record: the one stored in its tab, or else the selected one. */
function recordOnShow(): { id: string; name: string } {
  const { activeTabId, openTabs, openedProject, inspectorSelection } = store();
  const { maps, tilesets, assets, animations, commonEvents, audio, database } = openedProject!.bundle;
  const { schemaVersion: _, ...lists } = database;
  const everyRecord = [
    ...Object.values(lists).flat(),
    ...maps.flatMap((map) => [map, ...map.events]),
    ...[...tilesets, ...assets, ...animations, ...commonEvents, ...audio],
  ];
  const named = openTabs.find(({ id }) => id === activeTabId)?.resourceId;
  const selected = inspectorSelection && "id" in inspectorSelection ? inspectorSelection.id : undefined;
  return everyRecord.find(({ id }) => id === named) ?? everyRecord.find(({ id }) => id === selected)!;
}

const PLACES_WITHOUT_RECORD = /^(Project Settings|Settings|GUI Theme:|Plugins)/;
/** Stamps can't be edited, and an issue about missing music belongs to no single map. */
const NOT_OPENED = /^(Map stamps|Maps$)/;

it.each(PROJECT_FAULTS)("opens the record of %j", (_, breakIt) => {
  const bundle = createSmallProject();
  breakIt(bundle);
  store().loadProject({ rootPath: "/willow", bundle, recoveryAvailable: false });
  for (const issue of validateProject(bundle)) {
    const { id, location } = issue;
    if (NOT_OPENED.test(location) && !id.startsWith("duplicate:Maps")) continue;
    issueNavigation(bundle, issue)!();
    if (PLACES_WITHOUT_RECORD.test(location)) continue;
    const record = recordOnShow();
    expect(
      location.includes(record.name) || id.endsWith(`:${record.id}`),
      `${location}: ${record.name}`,
    ).toBe(true);
  }
});

it("opens the right one of several events with the same name", () => {
  const bundle = createSmallProject();
  const [first, second] = bundle.maps[0]!.events;
  second!.name = first!.name;
  second!.x = 9999;
  store().loadProject({ rootPath: "/willow", bundle, recoveryAvailable: false });
  issueNavigation(bundle, validateProject(bundle)[0]!)!();
  expect(store().inspectorSelection).toMatchObject({ id: second!.id });
});

it("opens the record that an issue names", () => {
  const { maps, database, animations, assets, tilesets, commonEvents, gui } = store().openedProject!.bundle;
  const [town, town2] = maps;
  const cases: [string, object][] = [
    ["Map: Town", { kind: "map", resourceId: town!.id }],
    ["Map: Town 2 / Encounters", { kind: "map", resourceId: town2!.id }],
    [
      "Map: Town / Event: Door 2 / Page 1",
      { inspectorSelection: { id: town!.events[1]!.id }, kind: "events" },
    ],
    [
      `Actors / ${database.actors[1]!.name}`,
      {
        kind: "database",
        activeDatabaseCategory: "actors",
        inspectorSelection: { id: database.actors[1]!.id },
      },
    ],
    [
      "database.items.2.price",
      { activeDatabaseCategory: "items", inspectorSelection: { type: "item", id: database.items[2]!.id } },
    ],
    [`Animations / ${animations[0]!.name} / Frame 0`, { kind: "animation", resourceId: animations[0]!.id }],
    [`Assets / ${assets[0]!.name}`, { kind: "assets", inspectorSelection: { id: assets[0]!.id } }],
    [`Tilesets / ${tilesets[0]!.name} / Grass`, { kind: "tileset", resourceId: tilesets[0]!.id }],
    ["Settings / Gameplay", { kind: "settings", resourceId: "gameplay" }],
    ["manifest.settings.display.resolution.width", { kind: "settings", resourceId: "display" }],
    ["project", { kind: "settings", resourceId: undefined }],
    ["GUI: Settings menu", { kind: "settings" }],
    ["GUI Theme: Dusk", { kind: "gui" }],
    ["Plugins / Rain settings", { kind: "plugins" }],
    ["maps.1.encounterFreeRegionIds", { kind: "map", resourceId: town2!.id }],
    ["maps.0.events.1.name", { kind: "events", inspectorSelection: { id: town!.events[1]!.id } }],
    ["commonEvents.0.name", { kind: "common-events", resourceId: commonEvents[0]!.id }],
    ["plugins.0.id", { kind: "plugins" }],
    ["gui.0.widgets.1.width", { kind: "gui", inspectorSelection: { id: gui[0]!.widgets[1]!.id } }],
  ];
  for (const [location, expected] of cases) expect(openAt(location), location).toMatchObject(expected);
});

it("selects the faulty command, even if others name the same missing record", () => {
  const gift = (amount: number): EventCommand => ({ type: "giveItem", itemId: "gone", amount });
  const loop = (command: EventCommand): EventCommand => ({
    type: "loop",
    maximumIterations: 2,
    commands: [command],
  });
  const bundle = createSmallProject();
  bundle.maps[0]!.events[0]!.pages[0]!.commands = [gift(1), loop(gift(2))];
  bundle.commonEvents[0]!.commands.push(loop(gift(3)));
  store().loadProject({ rootPath: "/willow", bundle, recoveryAvailable: false });
  const selected = validateProject(bundle).map((issue) => {
    issueNavigation(bundle, issue)!();
    return useWantedCommand.getState().command;
  });
  expect(selected).toEqual([gift(1), gift(2), gift(3)]);
});

it("opens the event page that an issue names, whichever was open last", () => {
  const eventId = "event-elder";
  store().mutateBundle("Break", ({ maps }) => {
    const { pages } = maps[0]!.events[0]!;
    for (const page of pages) page.name = "Default";
    pages[1]!.commands.push({ type: "completeQuest", questId: "gone" });
  });
  const { bundle } = store().openedProject!;
  const [issue] = validateProject(bundle);
  expect(issue!.location).toBe("Map: Town / Event: Door / Default");
  for (const open of [issueNavigation(bundle, issue!)!, () => openAt("maps.0.events.0.pages.1.name")]) {
    rememberEvent("map-village", eventId, 2);
    open();
    expect(shownPage("map-village", eventId)).toBe(1);
  }
});

it.each([
  ["Map: Town / Encounters", "encounter-empty:map-village", "Encounters"],
  ["Map: Town", "asset-reference:Map: Town:asset-village-theme", "Music"],
  ["maps.0.encounterFreeRegionIds", "schema:0", "Encounters"],
  ["Map: Town", "map-battle-background:map-village", undefined],
  ["Map: Town / Parallax", "asset-reference:Map: Town / Parallax:x", undefined],
])("shows the value of a map at %j (%s), even if its panel was closed", (location, id, section) => {
  useWorkbench.getState().setShowInspector(false);
  useMapEditor.setState(useMapEditor.getInitialState());
  openAt(location, id);
  const { showLayers, openSections } = useMapEditor.getState();
  expect(useWorkbench.getState().showInspector).toBe(section === undefined);
  expect(showLayers && [...openSections].at(-1)).toBe(section ?? false);
});

it("shows the frame and the tile that an issue names", () => {
  const { animations, tilesets } = store().openedProject!.bundle;
  const walk = animations.find(({ frames }) => frames.length > 1)!;
  openAt(`Animations / ${walk.name} / Frame ${walk.frames[1]!.frame}`);
  expect(positionIn(walk, useStudio.getState())).toBe(1);
  openAt("Tilesets / Basic tiles / Water", "animated-tile-frame:tileset-basic:3:99");
  expect(useSelectedTiles.getState()).toEqual({ [tilesets[0]!.id]: [3] });
});

it("offers no button for an unknown location", () => {
  const { bundle } = store().openedProject!;
  const places = [
    "Actor: Nobody",
    "Map stamps / Oak",
    "database.items.99",
    "database.heroes.0",
    "Maps",
    "Map: Tow",
  ];
  for (const location of places) {
    const issue = { id: "x", severity: "error", location, message: "", suggestion: "" } as const;
    expect(issueNavigation(bundle, issue), location).toBeUndefined();
  }
});
