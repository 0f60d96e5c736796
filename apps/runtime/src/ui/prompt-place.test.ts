import { expect, it } from "vitest";
import { placeBesideWidgets } from "./prompt-place";

const healthBar = (screenHeight: number) => ({ x: 16, y: screenHeight - 34, width: 160, height: 12 });

it.each([
  ["a wide screen", 640, 360, [healthBar(360)], 94, 320],
  ["a small screen, beside the health bar", 426, 240, [healthBar(240)], 94, 231],
  ["a small screen with the bar above it", 426, 240, [{ ...healthBar(240), y: 10 }], 94, 213],
  ["a bar as wide as the screen", 426, 240, [{ ...healthBar(240), width: 400 }], 94, 213],
])("puts a line on %s", (_case, width, height, widgets, lineWidth, place) => {
  expect(placeBesideWidgets({ width: lineWidth, height: 24 }, widgets, width, height - 8, 8)).toBe(place);
});
