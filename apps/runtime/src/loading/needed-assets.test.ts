import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { expect, it } from "vitest";
import { createRuntimeState } from "../core/new-game";
import type { RuntimeState } from "../core/runtime-state";
import { neededAssetsOf } from "./needed-assets";

function projectWithWolf() {
  const project = createSmallProject();
  const [hero] = project.assets;
  project.assets.push({ ...hero!, id: "asset-wolf" });
  const [item] = project.database.items;
  project.database.items.push({ ...item!, id: "item-pelt", iconAssetId: "asset-wolf" });
  return project;
}

it.each<[string, Partial<RuntimeState>]>([
  ["looks like a wolf", { actorSpriteAssetIds: { "actor-mira": "asset-wolf" } }],
  ["in the reserve has its portrait", { actorPortraitAssetIds: { "actor-toren": "asset-wolf" } }],
  ["in the reserve wears its pelt", { actorEquipment: { "actor-toren": { body: "item-pelt" } } }],
  ["carries its pelt", { inventory: { "item-pelt": 1 } }],
])("loads the wolf's picture if a party member %s", (_case, change) => {
  const project = projectWithWolf();
  const state = createRuntimeState(project);
  const waitsForWolf = () =>
    neededAssetsOf(project)
      .toContinue(state)
      .some(({ id }) => id === "asset-wolf");
  expect(waitsForWolf()).toBe(false);
  Object.assign(state, change);
  expect(waitsForWolf()).toBe(true);
});
