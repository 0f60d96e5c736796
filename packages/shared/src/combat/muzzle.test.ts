/*
 * Checks where shots start: at a hand, in front of the chest, or moved towards the firing line.
 */
import { expect, it } from "vitest";
import { chestMuzzle, muzzleOf, nearFiringLine } from "./muzzle";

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

it("starts an arrow at the hand in front, or at the chest if the frame has no point", () => {
  expect(muzzleOf({ x: 100, y: 50, scaleX: 2 }, "east", release, hands)).toEqual({ x: 128, y: 6 });
  // Facing west, the off hand lies 10 pixels behind the main hand, so its lead is -10 and the main
  // hand keeps the arrow.
  expect(muzzleOf({ x: 100, y: 50 }, "west", release, hands)).toEqual({ x: 104, y: 30 });
  expect(muzzleOf({ x: 100, y: 50 }, "east", undefined, hands)).toBeUndefined();
  expect(chestMuzzle({ x: 100, y: 50 }, 48, "south")).toEqual({ x: 100, y: 36 });
});

it("moves a giant's shot closer to the firing line, and leaves others alone", () => {
  const chest = { x: 100, y: 50 };
  // The muzzle is 90 pixels above the line, and only 8 of them are kept: 50 - 8 = 42.
  expect(nearFiringLine({ x: 160, y: -40 }, chest, "east")).toEqual({ x: 160, y: 42 });
  expect(nearFiringLine({ x: 140, y: 90 }, chest, "south")).toEqual({ x: 108, y: 90 });
  expect(nearFiringLine({ x: 114, y: 45 }, chest, "east")).toEqual({ x: 114, y: 45 });
});
