import { importedAsset } from "@halvane/shared/assets/imported-asset";
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { afterEach, expect, it, vi } from "vitest";
import { useEditorStore } from "../store/editor-store";
import { assetImage, pictureWritten, usePictureRevisions } from "./asset-image";
import { reloadChangedPictures } from "./reload-changed-pictures";

afterEach(() => vi.unstubAllGlobals());

it("reloads pictures that another program has saved, and no others", async () => {
  const bundle = createSmallProject();
  const pictures = ["redrawn", "painted", "gone"].map((name) =>
    importedAsset({ name, relativePath: `assets/icons/${name}.png`, type: "image" }, "icons", {}),
  );
  bundle.assets.push(...pictures);
  const [redrawn, painted, gone] = pictures;
  const times = new Map(pictures.map(({ path }) => [path, 1]));
  const getAssetTimes = vi.fn(async (paths: string[]) => paths.map((path) => times.get(path) ?? null));
  vi.stubGlobal("window", Object.assign(new EventTarget(), { halvane: { getAssetTimes } }));
  useEditorStore.getState().loadProject({ rootPath: "/willow", bundle, recoveryAvailable: false });
  reloadChangedPictures();

  window.dispatchEvent(new Event("blur"));
  await getAssetTimes.mock.results[0]!.value;
  times.set(redrawn!.path, 2);
  // The editor doesn't reload what it has written itself.
  times.set(painted!.path, 2);
  pictureWritten(painted!);
  times.delete(gone!.path);
  const before = usePictureRevisions.getState();
  window.dispatchEvent(new Event("focus"));
  await vi.waitFor(() => expect(usePictureRevisions.getState()).not.toBe(before));
  expect(usePictureRevisions.getState()).toEqual({ ...before, [redrawn!.path]: 1, [gone!.path]: 1 });

  // One file was only half written the last time, and the other was missing.
  times.set(redrawn!.path, 3);
  times.set(gone!.path, 3);
  window.dispatchEvent(new Event("blur"));
  await vi.waitFor(() =>
    expect(usePictureRevisions.getState()).toEqual({ ...before, [redrawn!.path]: 2, [gone!.path]: 2 }),
  );
});

it("reads pictures that were changed while the project was closed", async () => {
  const bundle = createSmallProject();
  const savedAt = Date.parse(bundle.manifest.modifiedAt);
  const pictures = ["older", "newer"].map((name) =>
    importedAsset({ name, relativePath: `assets/sprites/${name}.png`, type: "image" }, "sprites", {}),
  );
  bundle.assets.push(...pictures);
  const getAssetTimes = async (paths: string[]) =>
    paths.map((path) => savedAt + (path.includes("newer") ? 1 : -1));
  const readAssetFile = vi.fn().mockRejectedValue(new Error("No picture in here."));
  vi.stubGlobal("window", Object.assign(new EventTarget(), { halvane: { getAssetTimes, readAssetFile } }));
  reloadChangedPictures();
  useEditorStore.getState().loadProject({ rootPath: "/tomorrow", bundle, recoveryAvailable: false });
  await vi.waitFor(() => expect(readAssetFile).toHaveBeenCalled());
  expect(readAssetFile.mock.calls).toEqual([[pictures[1]!.path, undefined]]);
});

it("reloads a picture that was saved before the editor noticed the lost focus", async () => {
  const bundle = createSmallProject();
  const file = { name: "fox", relativePath: "assets/icons/quick-fox.png", type: "image" } as const;
  bundle.assets.push(importedAsset(file, "icons", {}));
  const getAssetTimes = vi.fn(async (paths: string[]) => paths.map(() => 1));
  vi.stubGlobal("window", Object.assign(new EventTarget(), { halvane: { getAssetTimes } }));
  reloadChangedPictures();
  useEditorStore.getState().loadProject({ rootPath: "/quick", bundle, recoveryAvailable: false });
  getAssetTimes.mockImplementation(async (paths) => paths.map(() => 2));
  window.dispatchEvent(new Event("blur"));
  await vi.waitFor(() => expect(usePictureRevisions.getState()).toMatchObject({ [file.relativePath]: 1 }));
});

it("corrects the picture's size in a record that undo has restored", async () => {
  const bundle = createSmallProject();
  const file = { name: "hero", relativePath: "assets/sprites/redrawn-hero.png", type: "image" } as const;
  const hero = importedAsset(file, "sprites", { role: "portrait", width: 32, height: 32 });
  bundle.assets.push(hero);
  const halvane = {
    getAssetTimes: async () => [],
    readAssetFile: async () => ({ bytes: new Uint8Array(), mimeType: "image/png" }),
  };
  vi.stubGlobal("window", Object.assign(new EventTarget(), { halvane }));
  vi.stubGlobal(
    "Image",
    class {
      naturalWidth = 64;
      naturalHeight = 64;
      async decode() {}
    },
  );
  const { loadProject, mutateBundle, undo } = useEditorStore.getState();
  const width = () => useEditorStore.getState().openedProject!.bundle.assets.at(-1)!.metadata.width;
  loadProject({ rootPath: "/redrawn", bundle, recoveryAvailable: false });
  reloadChangedPictures();
  mutateBundle("Rename map", ({ maps }) => {
    maps[0]!.name = "Another";
  });
  pictureWritten(hero);
  await assetImage(hero);
  expect(width()).toBe(64);
  undo();
  await vi.waitFor(() => expect(width()).toBe(64));
});
