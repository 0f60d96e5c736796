import { expect, it } from "vitest";
import { placeBesideWidgets } from "./prompt-place";

const healthBar = (screenHeight: number) => ({ x: 16, y: screenHeight - 34, width: 160, height: 12 });

it.each([
  ["a wide screen", 640, 360, [healthBar(360)], [320, 352]],
  ["a small screen, beside the health bar", 426, 240, [healthBar(240)], [231, 232]],
  ["a small screen with the bar above it", 426, 240, [{ ...healthBar(240), y: 10 }], [213, 232]],
  ["a screen whose lower edge is a bar, above it", 426, 240, [{ ...healthBar(240), width: 400 }], [213, 198]],
  [
    "a screen with bars from side to side, above them",
    640,
    360,
    [
      { ...healthBar(360), x: 120 },
      { ...healthBar(360), x: 300 },
      { ...healthBar(360), x: 480 },
    ],
    [320, 318],
  ],
  ["a screen with a frame around it", 426, 240, [{ x: 0, y: 0, width: 426, height: 240 }], [213, 232]],
])("places a line on %s", (_case, width, height, widgets, [x, bottom]) => {
  const place = placeBesideWidgets({ width: 94, height: 24 }, widgets, width, height - 8, 8);
  expect(place).toEqual({ x, bottom });
});
