/*
 * Checks that the drawing tables agree with the packs' records. Scenery has to be visible wherever
 * it blocks the way, pieces redrawn for a tileset need names of their own, and one-cell pictures
 * need a material.
 */
import { PACK_ENVIRONMENTS } from "@halvane/shared/content/packs/environments";
import { planGenreEnvironment } from "@halvane/shared/content/packs/planning/environment/plan-environment";
import { PACKS } from "@halvane/shared/content/packs/registry";
import { describe, expect, it } from "vitest";
import type { Surface } from "../../terrain/surface";
import { TILE } from "../../terrain/tile-size";
import { COMPACT_OF_PACK, SCENERY_OF_TILESET } from "./looks";
import { sceneryPictures } from "./scenery-pictures";

/** The minimum number of drawn pixels in a blocked cell, enough for a post with a width of four pixels. */
const LEAST_PIXELS = 64;

/**
 * Counts the solid pixels in one cell of a larger picture. Column 1, for example, covers x from
 * TILE up to 2 * TILE - 1.
 */
const drawnPixels = (picture: Surface, column: number, row: number) => {
  let count = 0;
  for (let y = row * TILE; y < (row + 1) * TILE; y++) {
    for (let x = column * TILE; x < (column + 1) * TILE; x++) if (picture.solid(x, y)) count++;
  }
  return count;
};

describe("the scenery of a genre pack", () => {
  const tilesets = PACKS.flatMap((pack) => pack.tilesetSpecs.map((spec) => [spec.name, pack, spec] as const));

  it.each(tilesets)("has a visible picture in every cell that blocks: %s", (_, pack, spec) => {
    const { scenery } = PACK_ENVIRONMENTS.find(({ id }) => id === pack.id)!;
    const pictureOf = sceneryPictures(pack, spec.id);
    const { sceneryStamps } = planGenreEnvironment(spec, scenery);
    // The stamps must be in the same order as `scenery`, because the index is the only link from a
    // stamp to its piece.
    const invisible = sceneryStamps.flatMap(({ name, collisionCells }, index) => {
      const picture = pictureOf(scenery[index]!.id);
      return collisionCells
        .filter(({ x, y }) => drawnPixels(picture, x, y) < LEAST_PIXELS)
        .map(({ x, y }) => `${name} at ${x}, ${y}`);
    });
    // Comparing with an empty list makes a failure name the invisible cells.
    expect(invisible).toEqual([]);
  });

  it("has a tileset-specific name for each tileset-specific picture", () => {
    // Keeps only the piece ids of each tileset, sorted, so neither the order nor the values affect
    // the comparison.
    const piecesOf = (table: Readonly<Record<string, object>>) =>
      Object.fromEntries(Object.entries(table).map(([id, pieces]) => [id, Object.keys(pieces).sort()]));
    const names = Object.assign({}, ...PACK_ENVIRONMENTS.map((environment) => environment.names));
    expect(piecesOf(names)).toEqual(piecesOf(SCENERY_OF_TILESET));
  });

  it.each(PACKS.map((pack) => [pack.name, pack] as const))(
    "has a material for each one-cell picture: %s",
    (_, pack) => {
      // Only materials with a shape are objects. The others are grounds and walls.
      const things = pack.tilesetSpecs.flatMap(({ materials }) => materials.filter(({ shape }) => shape));
      const names = new Set(things.map(({ id }) => id.slice(pack.id.length + 1)));
      expect(Object.keys(COMPACT_OF_PACK[pack.id]!).filter((name) => !names.has(name))).toEqual([]);
    },
  );
});
