import { expect, it } from "vitest";
import { coversHero } from "./covered-hero";

const SCREEN = { width: 640, height: 360 };
const CORNER = { left: 12, right: 262, top: 288, bottom: 350 };
const HEIGHT = 50;

it.each([
  ["his middle", 100, 330, CORNER, true],
  ["only his feet", 100, 298, CORNER, true],
  ["only his head", 100, 390, CORNER, true],
  ["only his side", 274, 330, CORNER, true],
  ["nothing of him above it", 100, 286, CORNER, false],
  ["nothing of him beside it", 282, 330, CORNER, false],
  ["his head where he usually stands", 320, 180, { left: 0, right: 640, top: 100, bottom: 140 }, false],
  ["his head elsewhere", 40, 180, { left: 0, right: 200, top: 100, bottom: 140 }, true],
])("a widget over %s", (_case, x, feetY, area, covers) => {
  expect(coversHero(area, { x, feetY, height: HEIGHT }, SCREEN, false)).toBe(covers);
});

it("does not change to and fro at an edge", () => {
  const atEdge = { x: 100, feetY: 286, height: HEIGHT };
  expect([false, true].map((wasCovered) => coversHero(CORNER, atEdge, SCREEN, wasCovered))).toEqual([
    false,
    true,
  ]);
  expect(coversHero(CORNER, { ...atEdge, feetY: 283 }, SCREEN, true)).toBe(false);
});
