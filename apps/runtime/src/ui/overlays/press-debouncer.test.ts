import { expect, it } from "vitest";
import { PressDebouncer } from "./press-debouncer";

it.each([
  ["a player who has paused", undefined, [400, 420], [false, false]],
  ["an impatient player", undefined, [200, 400, 600, 800, 1000, 1200], [true, true, true, true, true, false]],
  ["a fighting player who notices the dialog late", 200, [50, 250, 450, 1150], [true, true, true, false]],
  [
    "a fighting player with a fast sword",
    430,
    [300, 730, 1160, 1590, 2020, 2450, 2880],
    [true, true, true, true, true, true, false],
  ],
  ["a fighting player with a slow weapon", 800, [750, 1550, 2350, 3150], [true, true, true, false]],
])("tells accidental presses of %s from deliberate ones", (_, attackIntervalMs, presses, heldBack) => {
  const debouncer = new PressDebouncer(0, attackIntervalMs);
  expect(presses.map((at) => debouncer.shouldIgnorePress(at))).toEqual(heldBack);
});

it("after a defeat, ignores the presses of a player who is still attacking for a second", () => {
  const debouncer = new PressDebouncer(0, 430, true);
  const counts = [300, 730, 1160, 1590].filter((at) => !debouncer.shouldIgnorePress(at));
  expect(counts).toEqual([1590]);
});
