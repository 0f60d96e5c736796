import { expect, test } from "vitest";
import { PACK_ENVIRONMENTS } from "../../environments";
import { planSceneryObject } from "./plan-scenery-object";

const scenes = PACK_ENVIRONMENTS.flatMap(({ id, scenery, scenes }) =>
  Object.entries(scenes).map(([mapId, scene]) => ({ mapId, packId: id, scenery, scene })),
);

test.each(scenes)("no piece on $mapId cuts into another", ({ packId, scenery, scene }) => {
  const taken = new Map<string, string>();
  const cuts: string[] = [];
  const pieces = [
    ...[...scene.scenery, ...(scene.groundCover ?? [])].map((piece) => ({ ...piece, isMounted: false })),
    ...(scene.mounted ?? []).map((piece) => ({ ...piece, isMounted: true })),
  ];
  for (const { name, footX, footY, isMounted } of pieces) {
    const object = scenery.find(({ id }) => id === `${packId}-${name}`)!;
    const left = footX - Math.floor(object.width / 2);
    const top = footY - object.height + 1;
    for (const { x, y, layer } of planSceneryObject(object, "tileset-test", 0).stamp.cells) {
      const place = `${left + x},${top + y} ${isMounted ? "foreground" : layer}`;
      if (taken.has(place)) cuts.push(`${name} into ${taken.get(place)} at ${place}`);
      taken.set(place, name);
    }
  }
  expect(cuts).toEqual([]);
});
