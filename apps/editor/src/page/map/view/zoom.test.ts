import { expect, it } from "vitest";
import { fittingZoom, zoomAfterWheel } from "./zoom";

const map = { width: 40, height: 30, tileWidth: 16, tileHeight: 16 };

it.each([
  [800, 600, 1.125],
  [10, 10, 0.125],
  [9000, 9000, 3],
])("fits a map into a view of %i × %i pixels", (width, height, zoom) => {
  expect(fittingZoom(map, width, height)).toBe(zoom);
});

it("zooms in whole steps and comes back to where it was near 100 %", () => {
  expect([zoomAfterWheel(1, "in"), zoomAfterWheel(0.125, "in"), zoomAfterWheel(0.125, "out")]).toEqual([
    1.25, 0.25, 0.125,
  ]);
  expect(zoomAfterWheel(4.9, "in")).toBe(5);
});
