import { importedAsset } from "@halvane/shared/assets/imported-asset";
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { afterEach, expect, it, vi } from "vitest";
import { importAudio } from "../audio/import-audio";
import { useEditorStore } from "../store/editor-store";
import { toolTab } from "../store/workspace-tabs";
import { importAssets } from "./import-assets";

afterEach(() => vi.unstubAllGlobals());

it("adds a file once, even if two chosen files have the same content", async () => {
  const store = useEditorStore.getState;
  store().loadProject({ rootPath: "/willow", bundle: createSmallProject(), recoveryAvailable: false });
  const pathsAfter = async (importing: () => Promise<unknown>, file: object) => {
    vi.stubGlobal("window", {
      halvane: {
        importAssets: async () => ({
          files: [
            { name: "First", ...file },
            { name: "Second", ...file },
          ],
          leftOut: [],
        }),
        readAssetFile: async () => ({ bytes: new Uint8Array(), mimeType: "audio/ogg" }),
      },
    });
    vi.stubGlobal(
      "Audio",
      class {
        set onloadedmetadata(resolve: () => void) {
          resolve();
        }
      },
    );
    await importing();
    const { assets, audio } = store().openedProject!.bundle;
    const pathOf = (id: string) => assets.find((asset) => asset.id === id)?.path;
    return [...assets.map(({ path }) => path), ...audio.map(({ assetId }) => pathOf(assetId))];
  };
  const font = { type: "font", category: "fonts", mimeType: "font/ttf", relativePath: "quill.ttf" };
  const paths = await pathsAfter(() => importAssets("fonts"), font);
  expect(paths.filter((path) => path === "quill.ttf")).toHaveLength(1);

  const sound = { type: "audio", category: "sounds", mimeType: "audio/ogg", relativePath: "step.ogg" };
  const withSound = await pathsAfter(() => importAudio("sounds"), sound);
  // The path appears twice: in the asset and in its sound settings.
  expect(withSound.filter((path) => path === "step.ogg")).toHaveLength(2);
  await pathsAfter(() => importAudio("sounds"), { ...sound, relativePath: "step-2.ogg" });
  expect(store().output.at(-1)!.message).toContain("overwrite its file: step.ogg");
});

it("names assets after their files, with a number only if the name is taken", async () => {
  const store = useEditorStore.getState;
  store().loadProject({ rootPath: "/willow", bundle: createSmallProject(), recoveryAvailable: false });
  const importAs = async (...files: [name: string, path: string][]) => {
    const font = { type: "font", category: "fonts", mimeType: "font/ttf" };
    const answer = files.map(([name, relativePath]) => ({ ...font, name, relativePath }));
    vi.stubGlobal("window", { halvane: { importAssets: async () => ({ files: answer, leftOut: [] }) } });
    await importAssets("fonts");
  };
  await importAs(["勇者", "--.ttf"], ["魔王", "---2.ttf"]);
  await importAs(["勇者", "---3.ttf"], ["勇者", "---4.ttf"], ["又", "---2.ttf"]);
  const fonts = store().openedProject!.bundle.assets.filter(({ type }) => type === "font");
  expect(fonts.map(({ name }) => name)).toEqual(["勇者", "魔王", "勇者-2", "勇者-3"]);
  expect(store().output.at(-1)!.message).toContain('"魔王" is already in the project.');
  await importAs(["魔王", "---5.ttf"]);
  expect(store().output.at(-1)!.message).toContain('The existing "魔王" is unchanged.');
  await importAs(["村人", "---6.ttf"]);
  expect(store().output.at(-1)!.message).toBe("Imported 1 asset(s).");

  // "Rune 2" is no new version of "Rune" or "Rune 1".
  await importAs(["Rune", "Rune.ttf"], ["Rune 1", "Rune-1.ttf"]);
  await importAs(["Rune 2", "Rune-2.ttf"]);
  expect(store().output.at(-1)!.message).toBe("Imported 1 asset(s).");
  await importAs(["Rune 2", "Rune-2-2.ttf"]);
  expect(store().output.at(-1)!.message).toContain("overwrite its file: Rune-2.ttf");
  await importAs(["Rune 1", "Rune-1-2.ttf"]);
  expect(store().output.at(-1)!.message).toContain("overwrite its file: Rune-1.ttf");

  // A whole set is imported again, with two new versions. The message stays short and names them first.
  const moods = ["angry", "calm", "happy", "sad", "smug", "tired"];
  await importAs(...moods.map((mood): [string, string] => [mood, `${mood}.ttf`]));
  await importAs(
    ["angry", "angry-2.ttf"],
    ...moods.slice(1, 5).map((mood): [string, string] => [mood, `${mood}.ttf`]),
    ["tired", "tired-2.ttf"],
  );
  expect(store().output.at(-1)!.message).toBe(
    'Imported 2 asset(s). The existing "angry" and "tired" are unchanged. ' +
      "To change them, overwrite their files: angry.ttf and tired.ttf. " +
      '"calm", "happy", "sad" and "smug" are already in the project.',
  );
});

it("keeps the selection if the author has opened another tool during the import", async () => {
  const store = useEditorStore.getState;
  const files = [
    { name: "Quill", type: "font", category: "fonts", mimeType: "font/ttf", relativePath: "quill.ttf" },
  ];
  const importWhile = async (meanwhile: () => void) => {
    const chooseFiles = async () => {
      meanwhile();
      return { files, leftOut: [] };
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

it("imports dropped files in batches of limited size, skips folders, and stops if the project is closed", async () => {
  const { loadProject, closeProject } = useEditorStore.getState();
  loadProject({ rootPath: "/willow", bundle: createSmallProject(), recoveryAvailable: false });
  const handedOver: string[][] = [];
  const importDropped = async (_category: string, _project: string, dropped: { name: string }[]) => {
    handedOver.push(dropped.map(({ name }) => name));
    if (handedOver.length === 2) closeProject();
    const files = dropped.map(({ name }) => ({ name, type: "font", category: "fonts", relativePath: name }));
    return { files, leftOut: [] };
  };
  vi.stubGlobal("window", { halvane: { importAssets: importDropped } });
  const fonts = ["quill", "runes", "chalk", "ink", "moss"].map((name) => new File(["letters"], name));
  const folder = new File([], "Fonts");
  folder.arrayBuffer = () => Promise.reject(new Error("A requested file or directory could not be found."));
  fonts.splice(1, 0, folder);
  for (const large of fonts.slice(3)) Object.defineProperty(large, "size", { value: 40 * 1024 * 1024 });
  expect(await importAssets("fonts", fonts)).toBe(false);
  expect(handedOver).toEqual([["quill", "runes", "chalk"], ["ink"]]);
});

it.each([
  ["assets/sprites/fox-2.png", "font", true],
  ["assets/animations/Fox.png", "font", true],
  ["assets/sprites/fox--v2.png", "font", true],
  ["assets/sprites/fox-v2-2.png", "font", true],
  ["assets/sprites/foxv2.png", "font", false],
  ["assets/sprites/foxes.png", "font", false],
  ["assets/sprites/fox.wav", "audio", false],
] as const)(
  "explains how to replace an existing file only if the name and type match: %s, existing type %s",
  async (relativePath, type, isTold) => {
    const { loadProject } = useEditorStore.getState();
    const bundle = createSmallProject();
    const file = (path: string) => ({ name: "Fox", type: "font", relativePath: path }) as const;
    bundle.assets.push(importedAsset({ ...file("assets/sprites/fox.png"), type }, "fonts", {}));
    loadProject({ rootPath: "/willow", bundle, recoveryAvailable: false });
    vi.stubGlobal("window", {
      halvane: { importAssets: async () => ({ files: [file(relativePath)], leftOut: [] }) },
    });
    await importAssets("fonts");
    const message = useEditorStore.getState().output.at(-1)!.message;
    expect(message.includes("overwrite its file: assets/sprites/fox.png")).toBe(isTold);
  },
);
