import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { expect, it } from "vitest";
import { undo } from "../app/undo-and-redo";
import { useEditorStore } from "../store/editor-store";
import { renameSound } from "./rename-sound";

const store = useEditorStore.getState;

it("gives a sound and its file one new name, from either side, and each its own back", () => {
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
