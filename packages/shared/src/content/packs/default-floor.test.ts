/*
 * Goes through the cells of all pack tilesets, collects grounds whose edges don't involve the
 * default floor, and expects exactly two.
 */
import { expect, it } from "vitest";
import { defaultFloor } from "./default-floor";
import type { GenreEnvironmentPlan } from "./planning/environment/plan-environment";
import { packTilesetPlans } from "./planning/world";
import { PACKS } from "./registry";

it("grounds with edges blend into the default floor, except where moss meets leaf litter", () => {
  const strangers = new Set<string>();
  for (const pack of PACKS) {
    for (const [tilesetId, plan] of packTilesetPlans(pack)) {
      const floor = defaultFloor(tilesetId);
      for (const { materialId, under, transparent } of (plan as GenreEnvironmentPlan).cells) {
        // The default floor may be on either side of the edge: beneath the ground, or the ground
        // itself.
        if (under && !transparent && ![under, materialId].includes(floor!)) strangers.add(materialId);
      }
    }
  }
  expect([...strangers]).toEqual(["fantasy-leaf-litter", "fantasy-moss"]);
});
