import { expect, it } from "vitest";
import { PressDebouncer } from "./press-debouncer";

it.each([
  ["somebody who has looked at it", undefined, [400, 420], [false, false]],
  ["an impatient player", undefined, [200, 400, 600, 800, 1000, 1200], [true, true, true, true, true, false]],
  ["a fighter who goes on until he sees it", 200, [50, 250, 450, 1150], [true, true, true, false]],
  [
    "a fighter who strikes as fast as a sword lets him",
    430,
    [300, 730, 1160, 1590, 2020, 2450, 2880],
    [true, true, true, true, true, true, false],
  ],
  ["a fighter with a slow weapon", 800, [750, 1550, 2350, 3150], [true, true, true, false]],
])("hears %s", (_, betweenBlowsMs, presses, heldBack) => {
  const hasty = new PressDebouncer(0, betweenBlowsMs);
  expect(presses.map((at) => hasty.holdsBack(at))).toEqual(heldBack);
});
