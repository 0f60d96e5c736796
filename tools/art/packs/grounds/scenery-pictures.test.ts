import { PACK_ENVIRONMENTS } from "@halvane/shared/content/packs/environments";
import { planGenreEnvironment } from "@halvane/shared/content/packs/planning/environment/plan-environment";
import { PACKS } from "@halvane/shared/content/packs/registry";
import { describe, expect, it } from "vitest";
import type { Surface } from "../../terrain/surface";
import { TILE } from "../../terrain/tile-size";
import { COMPACT_OF_PACK } from "./looks";
import { sceneryPictures } from "./scenery-pictures";

/** A post that is four pixels wide still tells why one can't go on. */
const LEAST_PIXELS = 64;

const drawnPixels = (picture: Surface, column: number, row: number) => {
  let count = 0;
  for (let y = row * TILE; y < (row + 1) * TILE; y++) {
    for (let x = column * TILE; x < (column + 1) * TILE; x++) if (picture.solid(x, y)) count++;
  }
  return count;
};

describe("the scenery of a genre pack", () => {
  it.each(PACKS.map((pack) => [pack.name, pack] as const))("shows what blocks the way: %s", (_, pack) => {
    const { scenery } = PACK_ENVIRONMENTS.find(({ id }) => id === pack.id)!;
    const pictureOf = sceneryPictures(pack);
    const { sceneryStamps } = planGenreEnvironment(pack.tilesetSpecs[0]!, scenery);
    const invisible = sceneryStamps.flatMap(({ name, collisionCells }, index) => {
      const picture = pictureOf(scenery[index]!.id);
      return collisionCells
        .filter(({ x, y }) => drawnPixels(picture, x, y) < LEAST_PIXELS)
        .map(({ x, y }) => `${name} at ${x}, ${y}`);
    });
    expect(invisible).toEqual([]);
  });

  it.each(PACKS.map((pack) => [pack.name, pack] as const))(
    "is told in one cell by its own name: %s",
    (_, pack) => {
      const things = pack.tilesetSpecs.flatMap(({ materials }) => materials.filter(({ shape }) => shape));
      const names = new Set(things.map(({ id }) => id.slice(pack.id.length + 1)));
      expect(Object.keys(COMPACT_OF_PACK[pack.id]!).filter((name) => !names.has(name))).toEqual([]);
    },
  );
});
