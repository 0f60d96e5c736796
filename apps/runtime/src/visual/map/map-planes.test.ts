/*
 * Checks how map layers are grouped into planes, and that the resulting depths leave room for
 * events between the ground and the characters.
 */
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import type { LayerRole } from "@halvane/shared/model/tilesets";
import { expect, it } from "vitest";
import { DEPTH } from "../figures/depths";
import { planesOf } from "./map-planes";

const [village] = createSmallProject().maps;
/**
 * Copies of one layer that differ only in id and role. The one without a role is expected in the
 * ground's band.
 */
const layers = (
  ["ground", "details", "foreground", undefined, "foreground"] as (LayerRole | undefined)[]
).map((role, index) => ({ ...village!.layers[0]!, id: `${role}-${index}`, role }));

it("draws all layers below the characters as one", () => {
  const planes = planesOf({ layers, roofRegions: [] });
  expect(planes.map(({ bands }) => bands.map((band) => band.map(({ id }) => id).join(" ")))).toEqual([
    ["ground-0 undefined-3", "details-1"],
    ["foreground-2"],
    ["foreground-4"],
  ]);
});

it("draws an open door over the painted one, and under characters", () => {
  // With only a details layer, the lower plane takes its depth from that layer instead of the
  // ground.
  const details = planesOf({ layers: layers.slice(1, 2), roofRegions: [] })[0]!;
  expect(DEPTH.eventBelow - 1).toBeGreaterThan(details.depth);
  expect(DEPTH.eventBelow).toBeLessThan(DEPTH.entities);
});
