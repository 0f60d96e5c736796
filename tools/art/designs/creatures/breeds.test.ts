/*
 * Draws each creature of the packs once per heading, reduces the images to outlines, and fails
 * with the names of the pairs that look alike.
 */
import { PACKS } from "@halvane/shared/content/packs/registry";
import { expect, it } from "vitest";
import type { Heading } from "../../figures/heading";
import { breedOf } from "./breeds";
import { drawCreature } from "./draw-creature";

const VIEW = { width: 64, height: 64, originX: 32, originY: 52 };
const FRONT_AND_SIDE: readonly Heading[] = [0, 2];
/** Outlines that overlap by more than this share look like the same creature. */
const ALIKE = 0.86;

/**
 * Divides the pixels drawn in both outlines by those drawn in at least one: 90 shared out of 100
 * is 0.9, which counts as alike.
 */
function outlinesShared(a: readonly boolean[], b: readonly boolean[]): number {
  const both = a.filter((isDrawn, place) => isDrawn && b[place]).length;
  const either = a.filter((isDrawn, place) => isDrawn || b[place]).length;
  return both / either;
}

it("gives every creature of the packs a different outline", () => {
  const figures = PACKS.flatMap((pack) =>
    pack.creatures.map(({ id, design }) => {
      const draw = drawCreature(design, breedOf(design, id));
      const outlines = FRONT_AND_SIDE.map((heading) => {
        const { data } = draw("idle", 0, 4, heading, VIEW);
        // Four values belong to each pixel, and the fourth is its opacity. Colors are ignored, so
        // a different palette alone can't make two creatures distinct.
        return Array.from({ length: VIEW.width * VIEW.height }, (_, place) => data[place * 4 + 3]! > 0);
      });
      return { name: `${pack.id} ${id}`, outlines };
    }),
  );
  // Slicing after the current index compares each pair once and no creature with itself. A pair is
  // alike only if both headings are too close.
  const alike = figures.flatMap((one, index) =>
    figures
      .slice(index + 1)
      .filter((other) =>
        one.outlines.every((outline, side) => outlinesShared(outline, other.outlines[side]!) > ALIKE),
      )
      .map((other) => `${one.name} and ${other.name}`),
  );
  expect(alike).toEqual([]);
});
