import { expect, it } from "vitest";
import { countReferences } from "./count-references";

it("counts ids as values and as keys, but not the record's own id", () => {
  const project = {
    assets: [{ id: "asset-a" }, { id: "asset-ab" }],
    clips: [{ assetId: "asset-a" }, { assetId: "asset-ab", overlays: [{ assetId: "asset-a" }] }],
    levels: { "asset-a": 1 },
    cells: [1, 2, 3],
    widget: { binding: "asset:asset-a" },
  };
  expect(countReferences(project, "asset-a")).toBe(4);
  expect(countReferences(project, "asset-ab")).toBe(1);
});
