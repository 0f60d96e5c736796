import { importedAsset } from "@halvane/shared/assets/imported-asset";
import { createSampleProjectBundle } from "@halvane/shared/content/sample-game/sample-game";
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { afterEach, expect, it, vi } from "vitest";
import { useEditorStore } from "../store/editor-store";
import { changeImage, tileEditor } from "../tilesets/edit-tileset";
import { removeAsset } from "./catalog-edits";

const store = useEditorStore.getState;

afterEach(() => vi.unstubAllGlobals());

/** Removes the asset and returns the question that the author was asked. */
function remove(id: string): string {
  const confirm = vi.fn((_question: string) => true);
  vi.stubGlobal("window", { confirm, halvane: { renewFocus: async () => {} } });
  removeAsset(store().openedProject!.bundle.assets.find((asset) => asset.id === id)!);
  return confirm.mock.lastCall![0];
}

it("restores the tiles of a removed sheet when its file is imported again", () => {
  const bundle = createSmallProject();
  const [tileset] = bundle.tilesets;
  const file = { name: "sheet", relativePath: "assets/tilesets/sheet.png", type: "image" } as const;
  const [sheet, again] = [0, 1].map(() => importedAsset(file, "tilesets", { width: 64, height: 64 }));
  bundle.assets.push(sheet!);
  store().loadProject({ rootPath: "/willow", bundle, recoveryAvailable: false });
  changeImage(tileset!.id, sheet!.id);
  tileEditor(tileset!, [3])("Rename tile", (tile) => {
    tile.name = "Fence";
  });
  remove(sheet!.id);
  store().mutateBundle("Import assets", ({ assets }) => {
    assets.push(again!);
  });
  changeImage(tileset!.id, again!.id);
  expect(store().openedProject!.bundle.tilesets[0]).toMatchObject({
    assetId: again!.id,
    tiles: expect.arrayContaining([expect.objectContaining({ id: 3, name: "Fence" })]),
  });
});

it("names the maps and events that use a sound, and doesn't count the sound's own settings", () => {
  const bundle = createSmallProject();
  const [entry] = bundle.audio;
  const theme = bundle.assets.find(({ id }) => id === entry!.assetId)!;
  const spare = { ...theme, id: "asset-spare", name: "Spare" };
  bundle.assets.push(spare);
  bundle.audio.push({ ...entry!, id: "audio-spare", assetId: spare.id });
  const [map] = bundle.maps;
  Object.assign(map!, { name: "Mill", musicAssetId: theme.id });
  bundle.commonEvents = [
    {
      id: "common-bell",
      name: "Bell",
      trigger: "manual",
      commands: [{ type: "playSound", assetId: theme.id, volume: 1 }],
    },
  ];
  store().loadProject({ rootPath: "/willow", bundle, recoveryAvailable: false });
  const question = remove(theme.id);
  expect(question).toContain("approximately 2 project reference(s)");
  expect(question).toContain('Used in "Mill" and "Bell".');
  expect(remove(spare.id)).toBe(
    'Remove "Spare" from the project catalog? The copied file will be kept for recovery.',
  );
});

it("names the characters whose clips are removed with a sheet, and warns about sounds and effects that the game uses by itself", () => {
  store().loadProject({ rootPath: "/willow", bundle: createSampleProjectBundle(), recoveryAvailable: false });
  const clips = () => store().openedProject!.bundle.animations.length;
  const told = () => store().output.at(-1)!.message;

  const before = clips();
  expect(remove("asset-sprite-tobble-walk")).toMatch(/This also removes \d+ clips of Tobble\b/);
  expect(clips()).toBeLessThan(before);
  const toldOfClips = told();
  expect(toldOfClips).toMatch(new RegExp(`and ${before - clips()} clips of Tobble\\b`));
  expect(remove("asset-sfx-sword-hit")).toContain("The game plays this sound by itself");
  expect(told()).toBe(toldOfClips);
  expect(remove("asset-sfx-alarm")).not.toContain("The game plays this sound by itself");
  expect(remove("asset-effect-aoe-marker")).toContain("The game shows this picture by itself");
});
