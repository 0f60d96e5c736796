import { expect, it } from "vitest";
import { hiddenBySpeech } from "./hidden-by-speech";

const area = (left: number, top: number, right: number, bottom: number) => ({ left, top, right, bottom });

it("hides widgets that a dialogue would cut off, with everything on them, but not tall ones", () => {
  const side = [area(0, 0.01, 0.3, 0.99), area(0.02, 0.04, 0.2, 0.1), area(0.02, 0.9, 0.2, 0.95)];
  const card = [area(0.6, 0.6, 0.9, 0.9), area(0.62, 0.62, 0.8, 0.66), area(0.62, 0.7, 0.8, 0.78)];
  const widgets = [...side, ...card];
  expect(hiddenBySpeech(widgets, 0.72)).toEqual([false, false, true, true, true, true]);
  expect(hiddenBySpeech(widgets, 1)).toEqual(widgets.map(() => false));
});
