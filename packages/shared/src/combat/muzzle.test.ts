import { expect, it } from "vitest";
import { chestMuzzle, muzzleOf } from "./muzzle";

const hands = {
  frame: 0,
  durationMs: 80,
  boxes: [],
  events: [],
  attachments: [
    { id: "main-hand", x: 4, y: -20 },
    { id: "off-hand", x: 14, y: -22 },
  ],
};
const release = {
  type: "projectile",
  assetId: "arrow",
  attachmentId: "main-hand",
  speed: 1,
  lifetimeMs: 1,
} as const;

it("lets an arrow leave from the hand that is ahead, and from the chest where no frame has a point", () => {
  expect(muzzleOf({ x: 100, y: 50, scaleX: 2 }, "east", release, hands)).toEqual({ x: 128, y: 6 });
  expect(muzzleOf({ x: 100, y: 50 }, "west", release, hands)).toEqual({ x: 104, y: 30 });
  expect(muzzleOf({ x: 100, y: 50 }, "east", undefined, hands)).toBeUndefined();
  expect(chestMuzzle({ x: 100, y: 50 }, 48, "south")).toEqual({ x: 100, y: 36 });
});
