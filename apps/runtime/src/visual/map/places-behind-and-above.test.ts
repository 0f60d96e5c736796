/*
 * Checks how parallax offsets scale and stop, and how a foot position picks a region from a map's
 * list of cells.
 */
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { expect, it } from "vitest";
import { parallaxTileOffset } from "./parallax-places";
import { regionUnder } from "./roof-fading";

// Repeating pictures use the plain product. The others are capped at texture minus view: 700 - 640
// = 60, or 0 if that is negative.
it.each<[string, Parameters<typeof parallaxTileOffset>, number]>([
  ["stays with speed 0", [300, 0, 100, 640, true, 1], 0],
  ["moves half as far as the map", [300, 0.5, 100, 640, true, 1], 150],
  ["moves as the map does on screen", [300, 1, 100, 640, true, 2], 600],
  ["stops at the end of its picture", [300, 1, 700, 640, false, 1], 60],
  ["does not move when its picture is smaller than the view", [300, 1, 100, 640, false, 1], 0],
])("a parallax background %s", (_case, place, offset) => {
  expect(parallaxTileOffset(...place)).toBe(offset);
});

it("finds the region under a character's feet", () => {
  const [example] = createSmallProject().maps;
  const map = {
    ...example!,
    width: 2,
    height: 3,
    tileWidth: 16,
    tileHeight: 16,
    regions: [1, 2, 3, 4, 5, 6],
  };
  // At x 17, y 32.5 still counts as the second row (region 4), and y 33 as the third (region 6).
  const places = [
    [0, 32],
    [17, 32.5],
    [17, 33],
    [-1, 20],
    [5, 0],
    [5, 49],
  ] as const;
  expect(places.map(([x, y]) => regionUnder(map, { x, y }))).toEqual([3, 4, 6, 0, 0, 0]);
});
