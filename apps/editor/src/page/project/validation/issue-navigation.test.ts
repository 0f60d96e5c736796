import { createSmallProject } from "@halvane/shared/fixtures/small-project";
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

it("follows findings to the record that they name", () => {
  const { maps, database, animations, assets, tilesets } = store().openedProject!.bundle;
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
  ];
  for (const [location, expected] of cases) expect(open(location), location).toMatchObject(expected);
});

it("offers no way where a location leads nowhere", () => {
  const { bundle } = store().openedProject!;
  const places = [
    "Actor: Mira",
    "plugins.0.id",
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
