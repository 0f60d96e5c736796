import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { afterEach, expect, it, vi } from "vitest";
import { useEditorStore } from "../store/editor-store";
import { toolTab } from "../store/workspace-tabs";
import { importAssets } from "./import-assets";

afterEach(() => vi.unstubAllGlobals());

it("leaves the selection alone when the author has gone elsewhere meanwhile", async () => {
  const store = useEditorStore.getState;
  const files = [
    { name: "Quill", type: "font", category: "fonts", mimeType: "font/ttf", relativePath: "quill.ttf" },
  ];
  const importWhile = async (meanwhile: () => void) => {
    const chooseFiles = async () => {
      meanwhile();
      return files;
    };
    vi.stubGlobal("window", { halvane: { importAssets: chooseFiles } });
    store().openTab(toolTab("assets"));
    expect(await importAssets("fonts")).toBe(true);
    return store().inspectorSelection;
  };
  const bundle = createSmallProject();
  store().loadProject({ rootPath: "/willow", bundle, recoveryAvailable: false });
  expect(await importWhile(() => {})).toMatchObject({ type: "asset" });

  const { id: mapId, events } = bundle.maps[0]!;
  const written = { type: "event", mapId, id: events[1]!.id } as const;
  const goOnWriting = () => {
    store().setInspectorSelection(written);
    store().openTab(toolTab("events"));
  };
  expect(await importWhile(goOnWriting)).toEqual(written);
});
