import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { expect, it } from "vitest";
import { useEditorStore } from "../store/editor-store";
import { changeGeometry } from "./edit-tileset";

const store = useEditorStore.getState;

it("lets maps follow a new tile size, unless their cells had another size than the tiles", () => {
  const bundle = createSmallProject();
  const [tileset] = bundle.tilesets;
  const [village, cave] = bundle.maps;
  cave!.tileWidth = 99;
  store().loadProject({ rootPath: "/willow", bundle, recoveryAvailable: false });
  const cells = () => store().openedProject!.bundle.maps.map((map) => [map.tileWidth, map.tileHeight]);
  const before = cells();
  // "32" is typed digit by digit.
  for (const width of [3, 32]) {
    changeGeometry(
      store().openedProject!.bundle.tilesets[0]!,
      "tileWidth",
      "Change tileset tile width",
      width,
    );
  }
  changeGeometry(store().openedProject!.bundle.tilesets[0]!, "tileHeight", "Change tileset tile height", 48);
  expect(cells()).toEqual([[32, 48], before[1]]);
  expect(village!.tilesetId).toBe(tileset!.id);
  for (let step = 0; step < 3; step += 1) store().undo();
  expect(cells()).toEqual(before);
});
