import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import type { EventPage } from "@halvane/shared/model/map-events";
import type { LayerRole } from "@halvane/shared/model/tilesets";
import { expect, it } from "vitest";
import { planesOf } from "./map-planes";

const [village] = createSmallProject().maps;
const [event] = createSmallProject().maps.flatMap(({ events }) => events);
const layers = (
  ["ground", "details", "foreground", undefined, "foreground"] as (LayerRole | undefined)[]
).map((role, index) => ({ ...village!.layers[0]!, id: `${role}-${index}`, role }));
const planes = (priority: EventPage["priority"], spriteAssetId: string | undefined) => {
  const { spriteAssetId: _sprite, ...plain } = event!;
  const pages = [{ ...event!.pages[0]!, priority }];
  const events = [{ ...plain, pages, ...(spriteAssetId && { spriteAssetId }) }];
  return planesOf({ layers, events, roofRegions: [] }).map(({ bands }) =>
    bands.map((band) => band.map(({ id }) => id).join(" ")),
  );
};

it("draws everything below the figures as one, unless a picture lies in between", () => {
  const roofs = [["foreground-2"], ["foreground-4"]];
  expect(planes("same", "sprite")).toEqual([["ground-0 undefined-3", "details-1"], ...roofs]);
  expect(planes("below", undefined)).toEqual([["ground-0 undefined-3", "details-1"], ...roofs]);
  expect(planes("below", "sprite")).toEqual([["ground-0 undefined-3"], ["details-1"], ...roofs]);
});
