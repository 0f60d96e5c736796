import { expect, it } from "vitest";
import { letterScale, readableSize } from "./letters";

it.each([
  ["the layout's own resolution", { x: 1, y: 1 }, 16],
  ["a higher resolution", { x: 2, y: 2 }, 32],
  ["half the resolution", { x: 0.5, y: 0.5 }, 10],
  ["a narrow picture", { x: 0.25, y: 1 }, 10],
])("keeps the HUD's text readable in %s", (_where, shown, pixels) => {
  expect(readableSize(16, shown) * letterScale(shown)).toBe(pixels);
});
