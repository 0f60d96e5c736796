/*
 * Checks for each scene that no two pieces draw on the same cell of the same layer. It works out
 * every piece's cells from its object and foot position, without building a map, and collects all
 * conflicts so that a failure lists them together.
 */
import { expect, test } from "vitest";
import { PACK_ENVIRONMENTS } from "../../environments";
import type { SceneryPlacement } from "../../scenery-specs";
import { planSceneryObject } from "./plan-scenery-object";

const scenes = PACK_ENVIRONMENTS.flatMap(({ id, scenery, scenes }) =>
  Object.entries(scenes).map(([mapId, scene]) => ({ mapId, packId: id, scenery, scene })),
);

test.each(scenes)("no pieces on $mapId overlap", ({ packId, scenery, scene }) => {
  const taken = new Map<string, string>();
  const cuts: string[] = [];
  const on = (layerOfAll: string | undefined, pieces: readonly SceneryPlacement[] = [], foot = 1) =>
    pieces.map((piece) => ({ ...piece, layerOfAll, foot }));
  const pieces = [
    ...on(undefined, [...scene.scenery, ...(scene.groundCover ?? [])]),
    ...on("details", scene.terrace?.houses),
    ...on("details", scene.tops, 0),
    ...on("details", scene.doorLeaves),
    ...on("foreground", scene.overhead, 0),
    ...on("foreground", scene.mounted),
  ];
  for (const { name, footX, footY, layerOfAll, foot } of pieces) {
    const object = scenery.find(({ id }) => id === `${packId}-${name}`)!;
    const left = footX - Math.floor(object.width / 2);
    // `foot` is 0 for pieces placed without their lowest row. One that is 3 high then has 2 rows:
    // y 0 lands on `footY` - 1 and y 1 on `footY`.
    const rows = object.height - 1 + foot;
    for (const { x, y, layer } of planSceneryObject(object, "tileset-test", 0).stamp.cells) {
      if (y >= rows) continue;
      const place = `${left + x},${footY - rows + 1 + y} ${layerOfAll ?? layer}`;
      if (taken.has(place)) cuts.push(`${name} into ${taken.get(place)} at ${place}`);
      taken.set(place, name);
    }
  }
  expect(cuts).toEqual([]);
});
