import { createStarterTilesets } from "@halvane/shared/content/starter/tilesets/starter-tilesets";
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { resizeMap } from "@halvane/shared/maps/resize-map";
import type { Tileset } from "@halvane/shared/model/tilesets";
import { beforeEach, describe, expect, it } from "vitest";
import { editRecord } from "./edit-record";
import { useEditorStore } from "./editor-store";
import { replaceMap } from "./replace-map";
import { toolTab } from "./workspace-tabs";

const store = useEditorStore.getState;
const bundle = () => store().openedProject!.bundle;
const rename = (name: string, groupKey?: string) =>
  store().mutateBundle(
    `Rename to ${name}`,
    (draft) => {
      draft.maps[0]!.name = name;
    },
    groupKey,
  );

beforeEach(() => {
  store().loadProject({ rootPath: "/willow", bundle: createSmallProject(), recoveryAvailable: false });
});

describe("history", () => {
  it("merges consecutive edits with one group key into one undo step, until a save, an undo or a redo", () => {
    const opened = bundle();
    rename("a", "k");
    rename("b", "k");
    rename("c", "k");
    expect(store().historyPast).toHaveLength(1);
    store().undo();
    expect(bundle()).toBe(opened);
    expect(store().dirty).toBe(true);
    store().redo();
    expect(bundle().maps[0]!.name).toBe("c");
    rename("d", "k");
    store().setSaved();
    rename("e", "k");
    expect(store().historyPast.map((entry) => entry.label)).toEqual([
      "Rename to a",
      "Rename to d",
      "Rename to e",
    ]);
  });

  it("drops edits without leaving an undo step, and keeps the redo steps", () => {
    rename("a");
    rename("b");
    store().undo();
    store().setSaved();
    const before = store();
    rename("c");
    rename("d");
    store().dropEditsSince(before);
    expect([bundle().maps[0]!.name, store().dirty]).toEqual(["a", false]);
    store().redo();
    expect(bundle().maps[0]!.name).toBe("b");
    store().undo();
    store().undo();
    expect(store().historyPast).toEqual([]);
  });

  it("stays dirty when saved edits are dropped, and never drops edits of another project", () => {
    const before = store();
    rename("a");
    store().setSaved();
    store().dropEditsSince(before);
    expect(store().dirty).toBe(true);
    store().loadProject({ rootPath: "/oak", bundle: createSmallProject(), recoveryAvailable: false });
    const opened = bundle();
    store().dropEditsSince(before);
    expect(bundle()).toBe(opened);
  });

  it("keeps edits of two records as two undo steps", () => {
    for (const { id } of bundle().maps.slice(0, 2)) {
      for (const name of ["a", "b"]) {
        editRecord("maps", id, "Rename", (map) => void Object.assign(map, { name }), "name");
      }
    }
    expect(store().historyPast).toHaveLength(2);
  });

  it("clears the redo steps on any edit, including grouped ones", () => {
    rename("a", "k");
    rename("b");
    store().undo();
    expect(store().historyFuture).toHaveLength(1);
    rename("c", "k");
    expect(store().historyFuture).toEqual([]);
  });

  it("keeps the newest 100 steps", () => {
    for (let step = 0; step <= 100; step += 1) rename(String(step));
    for (let step = 0; step <= 100; step += 1) store().undo();
    expect(bundle().maps[0]!.name).toBe("0");
    expect(store().historyFuture).toHaveLength(100);
  });

  it("shares unchanged records between bundles, and never modifies a stored bundle", () => {
    const opened = bundle();
    const before = structuredClone(opened);
    rename("a");
    store().mutateMap("Paint", opened.maps[0]!.id, (map) => ({ ...map, tags: ["painted"] }));
    store().mutateBundle("Resize map", (draft) => replaceMap(draft, resizeMap(bundle().maps[0]!, 5, 5)));
    expect(opened).toEqual(before);
    expect(bundle().maps[1]).toBe(opened.maps[1]);
    expect(bundle().database).toBe(opened.database);
    expect(bundle().maps[0]).toMatchObject({ name: "a", tags: ["painted"], width: 5, height: 5 });
  });

  it("changes nothing when an edit throws halfway", () => {
    const before = store();
    expect(() =>
      store().mutateBundle("Fail", (draft) => {
        draft.maps = [];
        throw new Error("half way");
      }),
    ).toThrow("half way");
    expect(store()).toEqual(before);
  });
});

describe("validation issues", () => {
  it("update at once after an edit, an undo and a redo", () => {
    expect(store().validationIssues).toEqual([]);
    rename("");
    expect(store().validationIssues[0]).toMatchObject({ severity: "error", location: "maps.0.name" });
    store().undo();
    expect(store().validationIssues).toEqual([]);
    store().redo();
    expect(store().validationIssues).toHaveLength(1);
  });
});

describe("tabs", () => {
  const open = (...names: string[]) => {
    for (const { id } of store().openTabs) store().closeTab(id);
    for (const name of names) store().openTab({ id: name, kind: "guide", title: name });
  };

  it.each([
    { tabs: ["a", "b", "c"], active: "c", closed: "c", next: "b" },
    { tabs: ["a", "b", "c"], active: "b", closed: "b", next: "a" },
    { tabs: ["a", "b"], active: "a", closed: "a", next: "b" },
    { tabs: ["a"], active: "a", closed: "a", next: null },
    { tabs: ["a", "b"], active: "a", closed: "b", next: "a" },
  ])("closing $closed of $tabs while $active is active activates $next", ({ tabs, active, closed, next }) => {
    open(...tabs);
    store().setActiveTab(active);
    store().closeTab(closed);
    expect(store().activeTabId).toBe(next);
  });

  it("opening and closing map tabs changes the active map", () => {
    const [village, cave] = bundle().maps;
    store().setMap(cave!.id);
    expect(store()).toMatchObject({
      activeMapId: cave!.id,
      activeLayerId: cave!.layers[0]!.id,
      inspectorSelection: { type: "map", id: cave!.id },
    });
    store().closeTab(`map:${cave!.id}`);
    expect(store().activeMapId).toBe(village!.id);
  });

  it("keeps the position of an open tab, and shows the map's new name", () => {
    const map = bundle().maps[0]!;
    store().openTab(toolTab("guide"));
    rename("New name");
    store().setMap(map.id);
    expect(store().openTabs.map((tab) => tab.title)).toEqual(["New name", "Project guide"]);
  });
});

describe("painting", () => {
  it("selects the map's first layer when undo removes the active one", () => {
    const [map] = bundle().maps;
    const layer = { ...map!.layers[0]!, id: "layer-new" };
    store().mutateMap("Add layer", map!.id, (current) => ({
      ...current,
      layers: [...current.layers, layer],
    }));
    store().setLayer(layer.id);
    store().undo();
    expect(store().activeLayerId).toBe(map!.layers[0]!.id);
  });

  it("selects the ground tile when undo removes the chosen tile", () => {
    store().setMap(bundle().maps[0]!.id);
    const chosenBefore = store().selectedTileId;
    store().mutateBundle("Add tile", ({ tilesets: [tileset] }) => {
      tileset!.tiles.push({ ...tileset!.tiles[0]!, id: 900 });
    });
    store().setSelectedTile(900);
    store().undo();
    expect(store().selectedTileId).toBe(chosenBefore);
    store().redo();
    expect(store().selectedTileId).toBe(900);
  });

  it("selects a map's ground tile at first, and shares the chosen tile between maps of one tileset", () => {
    const [outdoor, , interior] = createStarterTilesets();
    const project = createSmallProject();
    const [village, home] = project.maps;
    const maps = [
      { ...village!, tilesetId: outdoor!.id },
      { ...home!, tilesetId: interior!.id },
      { ...home!, id: "map-attic", tilesetId: interior!.id },
    ];
    const opened = { ...project, maps, tilesets: [outdoor!, interior!] };
    useEditorStore.setState(useEditorStore.getInitialState(), true);
    store().loadProject({ rootPath: "/willow", bundle: opened, recoveryAvailable: false });
    const chosen = (tileset: Tileset) => tileset.tiles.find(({ id }) => id === store().selectedTileId)?.name;

    store().setMap(village!.id);
    expect(chosen(outdoor!)).toBe("Material grass 0");
    store().setMap(home!.id);
    expect(chosen(interior!)).toBe("Material wood 0");
    store().setSelectedTile(32);
    expect(chosen(interior!)).toBe("Wood Wall");
    store().setMap(village!.id);
    expect(chosen(outdoor!)).toBe("Material grass 0");
    store().setMap("map-attic");
    expect(chosen(interior!)).toBe("Wood Wall");

    store().loadProject({ rootPath: "/willow", bundle: opened, recoveryAvailable: false });
    store().setMap(home!.id);
    expect(chosen(interior!)).toBe("Material wood 0");
  });
});
