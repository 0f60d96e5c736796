import { PROJECT_FAULTS } from "@halvane/shared/fixtures/project-faults";
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { validateProject } from "@halvane/shared/validation/validate-project";
import { beforeEach, expect, it } from "vitest";
import { useEditorStore } from "../../store/editor-store";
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

function open(location: string) {
  const { bundle } = store().openedProject!;
  issueNavigation(bundle, { id: "x", severity: "error", location, message: "", suggestion: "" })!();
  const { activeTabId, openTabs, inspectorSelection, activeDatabaseCategory } = store();
  const tab = openTabs.find(({ id }) => id === activeTabId)!;
  return { kind: tab.kind, resourceId: tab.resourceId, inspectorSelection, activeDatabaseCategory };
}

/** The record on show: the one that its tab names, else the selected one. */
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
/** Stamps can't be edited, and silence is no map's own fault. */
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

it("follows findings to the record that they name", () => {
  const { maps, database, animations, assets, tilesets, commonEvents } = store().openedProject!.bundle;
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
    ["Settings / Gameplay", { kind: "settings" }],
    ["project", { kind: "settings" }],
    ["GUI: Settings menu", { kind: "settings" }],
    ["GUI Theme: Dusk", { kind: "gui" }],
    ["Plugins / Rain", { kind: "plugins" }],
    ["maps.1.encounterFreeRegionIds", { kind: "map", resourceId: town2!.id }],
    ["maps.0.events.1.name", { kind: "events", inspectorSelection: { id: town!.events[1]!.id } }],
    ["commonEvents.0.name", { kind: "common-events", resourceId: commonEvents[0]!.id }],
    ["plugins.0.id", { kind: "plugins" }],
  ];
  for (const [location, expected] of cases) expect(open(location), location).toMatchObject(expected);
});

it("offers no way where a location leads nowhere", () => {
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
