/*
 * Checks when a widget or a notification counts as covering the hero, given his feet, his height
 * and the screen. The hero reaches from feetY up by HEIGHT, so feet at 390 put his head at 340,
 * behind a widget that ends at 350.
 */
import { expect, it } from "vitest";
import { coversHero, widgetCoversHero } from "./covered-hero";

const SCREEN = { width: 640, height: 360 };
const CORNER = { left: 12, right: 262, top: 288, bottom: 350 };
const HEIGHT = 50;

it.each([
  ["the hero's middle", 100, 330, CORNER, true],
  ["only the feet", 100, 298, CORNER, true],
  ["only the head", 100, 390, CORNER, true],
  ["only one side", 274, 330, CORNER, true],
  ["no part of a hero above it", 100, 286, CORNER, false],
  ["no part of a hero beside it", 282, 330, CORNER, false],
  ["the head in the middle of the screen", 320, 180, { left: 0, right: 640, top: 100, bottom: 140 }, false],
  ["the head elsewhere", 40, 180, { left: 0, right: 200, top: 100, bottom: 140 }, true],
])("checks whether a widget covers %s", (_case, x, feetY, area, covers) => {
  expect(widgetCoversHero(area, { x, feetY, height: HEIGHT }, SCREEN, false)).toBe(covers);
});

// At 286 the feet are 2 pixels above the widget, which counts as covered just if it was covered
// before. At 283 the gap of 5 pixels ends it.
it("doesn't flicker while the hero is at a widget's edge", () => {
  const atEdge = { x: 100, feetY: 286, height: HEIGHT };
  expect([false, true].map((wasCovered) => widgetCoversHero(CORNER, atEdge, SCREEN, wasCovered))).toEqual([
    false,
    true,
  ]);
  expect(widgetCoversHero(CORNER, { ...atEdge, feetY: 283 }, SCREEN, true)).toBe(false);
});

it("checks whether a notification covers a hero in the middle of the screen", () => {
  const notification = { left: 220, right: 420, top: 100, bottom: 140 };
  expect(coversHero(notification, { x: 320, feetY: 180, height: HEIGHT }, false)).toBe(true);
});
