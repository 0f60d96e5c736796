import { expect, it } from "vitest";
import { countNotches, fittingZoom, zoomAfterWheel } from "./zoom";

const map = { width: 40, height: 30, tileWidth: 16, tileHeight: 16 };

it.each([
  [800, 600, 1.125],
  [10, 10, 0.125],
  [9000, 9000, 3],
])("fits a map into a view of %i × %i pixels", (width, height, zoom) => {
  expect(fittingZoom(map, width, height)).toBe(zoom);
});

it("zooms by whole steps up to the limits", () => {
  expect([zoomAfterWheel(1, "in"), zoomAfterWheel(0.125, "in"), zoomAfterWheel(0.125, "out")]).toEqual([
    1.25, 0.25, 0.125,
  ]);
  expect(zoomAfterWheel(4.9, "in")).toBe(5);
});

it.each([
  ["a pinch that doubles the distance between the fingers", Array(36).fill(-2), 16, 4, true],
  ["fingers that tremble before they pinch", [1, -1, 2, -1], 16, 0, true],
  ["a wheel that is turned quickly", [100, 100, 100, -100], 16, 4],
  ["a high-resolution wheel that is turned slowly", [4, 4, 4], 400, 3],
  ["a trackpad", Array(40).fill(3), 16, 3],
  ["a trackpad that reverses direction", [3, 3, 3, -3, -3], 16, 2],
])("counts the right number of zoom steps for %s", (_case, turns, pause, steps, ctrlKey = false) => {
  const isNotch = countNotches();
  const zooming = turns.filter((deltaY, turn) => isNotch({ deltaY, timeStamp: turn * pause, ctrlKey }));
  expect(zooming).toHaveLength(steps);
});
