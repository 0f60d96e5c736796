import { resolveMusicTrackPlan } from "@halvane/runtime/sound/music-plan";
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { expect, it } from "vitest";
import { undo } from "../app/undo-and-redo";
import { useEditorStore } from "../store/editor-store";
import { changeKind, changeSettings, renameSound, settingsOfAll } from "./sound-settings";

const store = useEditorStore.getState;

it("renames a sound's settings and its asset together, and undoes both", () => {
  const bundle = createSmallProject();
  bundle.audio[0]!.name = "Village by day";
  store().loadProject({ rootPath: "/willow", bundle, recoveryAvailable: false });
  const entry = () => store().openedProject!.bundle.audio[0]!;
  const file = () => store().openedProject!.bundle.assets.find(({ id }) => id === entry().assetId)!;
  const names = () => [entry().name, file().name];
  const before = names();

  renameSound("Rename audio", entry(), "Sea");
  expect(names()).toEqual(["Sea", "Sea"]);
  renameSound("Rename asset", file(), "Sea at Night");
  expect(names()).toEqual(["Sea at Night", "Sea at Night"]);
  undo();
  undo();
  expect(names()).toEqual(before);
});

it.each([
  ["ambience", "ambience"],
  ["battle-music", "music"],
  ["voice", "sounds"],
] as const)("changing a sound's kind to %s moves its asset to the category %s", (kind, category) => {
  store().loadProject({ rootPath: "/willow", bundle: createSmallProject(), recoveryAvailable: false });
  changeKind(store().openedProject!.bundle.audio[0]!, kind);
  const { audio, assets } = store().openedProject!.bundle;
  expect([audio[0]!.category, assets.find(({ id }) => id === audio[0]!.assetId)!.category]).toEqual([
    kind,
    category,
  ]);
});

it.each([
  ["sound", false, "ambience", true],
  ["sound", false, "environment", true],
  ["music", false, "battle-music", false],
  ["sound", false, "victory", false],
  ["ambience", true, "voice", false],
] as const)("a %s with loop %s that becomes %s has loop %s", (from, loop, to, expected) => {
  const bundle = createSmallProject();
  Object.assign(bundle.audio[0]!, { category: from, loop });
  store().loadProject({ rootPath: "/willow", bundle, recoveryAvailable: false });
  changeKind(store().openedProject!.bundle.audio[0]!, to);
  expect(store().openedProject!.bundle.audio[0]).toMatchObject({ category: to, loop: expected });
});

it("lists a song imported into the tilesets category with the game's default settings, and moves it to the music category when its settings change", () => {
  const bundle = createSmallProject();
  const song = { ...bundle.assets.find(({ category }) => category === "music")!, id: "asset-song" };
  bundle.assets.push({ ...song, category: "tilesets" });
  store().loadProject({ rootPath: "/willow", bundle, recoveryAvailable: false });
  const listed = () => {
    const { assets, audio } = store().openedProject!.bundle;
    return settingsOfAll(assets, audio).filter(({ assetId }) => assetId === song.id);
  };
  const category = () => store().openedProject!.bundle.assets.find(({ id }) => id === song.id)!.category;

  const { volume } = resolveMusicTrackPlan(bundle, song.id);
  expect(listed()).toMatchObject([{ category: "music", volume, loop: true }]);
  renameSound("Rename audio", listed()[0]!, "Harvest");
  expect([listed(), category()]).toMatchObject([[{ name: "Harvest" }], "tilesets"]);
  expect(store().openedProject!.bundle.audio).toBe(bundle.audio);
  for (const louder of [0.6, 0.7]) changeSettings("Louder", listed()[0]!, { volume: louder }, "volume");
  expect([listed(), category()]).toMatchObject([[{ volume: 0.7 }], "music"]);
  expect(resolveMusicTrackPlan(store().openedProject!.bundle, song.id).volume).toBe(0.7);
  undo();
  expect([listed(), category()]).toMatchObject([[{ volume }], "tilesets"]);
});
