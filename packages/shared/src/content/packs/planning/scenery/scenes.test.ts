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
    ...[...scene.scenery, ...(scene.groundCover ?? [])].map((piece) => ({
      ...piece,
      on: undefined,
      foot: 1,
    })),
    ...(scene.tops ?? []).map((piece) => ({ ...piece, on: "details", foot: 0 })),
    ...(scene.mounted ?? []).map((piece) => ({ ...piece, on: "foreground", foot: 1 })),
  ];
  for (const { name, footX, footY, on, foot } of pieces) {
    const object = scenery.find(({ id }) => id === `${packId}-${name}`)!;
    const left = footX - Math.floor(object.width / 2);
    const rows = object.height - 1 + foot;
    for (const { x, y, layer } of planSceneryObject(object, "tileset-test", 0).stamp.cells) {
      if (y >= rows) continue;
      const place = `${left + x},${footY - rows + 1 + y} ${on ?? layer}`;
      if (taken.has(place)) cuts.push(`${name} into ${taken.get(place)} at ${place}`);
      taken.set(place, name);
    }
  }
  expect(cuts).toEqual([]);
});
