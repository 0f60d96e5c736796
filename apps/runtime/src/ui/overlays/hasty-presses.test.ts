import { expect, it } from "vitest";
import { HastyPresses } from "./hasty-presses";

it.each([
  ["somebody who has looked at it", false, [400, 420], [false, false]],
  ["an impatient player", false, [200, 400, 600, 800, 1000, 1200], [true, true, true, true, true, false]],
  ["a fighter who goes on until he sees it", true, [50, 250, 450, 1150], [true, true, true, false]],
  [
    "a fighter who strikes as fast as a sword lets him",
    true,
    [300, 730, 1160, 1590],
    [true, true, true, false],
  ],
])("hears %s", (_, isInFight, presses, heldBack) => {
  const hasty = new HastyPresses(isInFight, 0);
  expect(presses.map((at) => hasty.holdsBack(at))).toEqual(heldBack);
});
