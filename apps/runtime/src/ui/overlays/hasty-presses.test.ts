import { expect, it } from "vitest";
import { HastyPresses } from "./hasty-presses";

it.each([
  ["somebody who has looked at it", [400, 420], [false, false]],
  ["a fighter who goes on until he sees it", [50, 250, 450, 850], [true, true, true, false]],
  ["an impatient player", [200, 400, 600, 800, 1000, 1200], [true, true, true, true, true, false]],
])("hears %s", (_, presses, heldBack) => {
  const hasty = new HastyPresses(0);
  expect(presses.map((at) => hasty.holdsBack(at))).toEqual(heldBack);
});
