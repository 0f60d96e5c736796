import { importedAsset } from "@halvane/shared/assets/imported-asset";
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import type { AssetMetadata } from "@halvane/shared/model/assets";
import { expect, it } from "vitest";
import { useEditorStore } from "../store/editor-store";
import { fitRecords } from "./fit-records";

const store = useEditorStore.getState;

it.each<[string, AssetMetadata, AssetMetadata]>([
  [
    "tiles that came in as a sheet of one frame",
    { role: "tileset", frameWidth: 64, frameHeight: 64, columns: 1, rows: 1 },
    { frameHeight: 96 },
  ],
  ["a portrait", { role: "portrait" }, {}],
  [
    "a figure with its feet above the lower edge",
    { role: "sprite-sheet", frameWidth: 32, frameHeight: 32, columns: 2, rows: 2, originX: 16, originY: 30 },
    { rows: 3 },
  ],
])("lets the record follow a picture that has grown: %s", (_name, metadata, expected) => {
  const bundle = createSmallProject();
  const file = { name: "drawn", relativePath: "assets/drawn.png", type: "image" } as const;
  const drawn = importedAsset(file, "sprites", { ...metadata, width: 64, height: 64 });
  bundle.assets.push(drawn);
  store().loadProject({ rootPath: "/willow", bundle, recoveryAvailable: false });
  const { validationIssues } = store();

  fitRecords(drawn, { naturalWidth: 64, naturalHeight: 96 } as HTMLImageElement);
  const fitted = store().openedProject!.bundle.assets.at(-1)!;
  expect(fitted.metadata).toEqual({ ...metadata, ...expected, width: 64, height: 96 });
  expect(store()).toMatchObject({ validationIssues, dirty: true, historyPast: [] });

  // Whoever still has the record of before changes nothing any more.
  fitRecords(drawn, { naturalWidth: 9, naturalHeight: 9 } as HTMLImageElement);
  expect(store().openedProject!.bundle.assets.at(-1)).toBe(fitted);
});
