import { expect, it } from "vitest";
import { type AnimationFrame, AnimationFrameSchema } from "../model/animations";
import { addAttackBox, addPoint, addProjectileRelease, pointName, renamePoint } from "./frame-authoring";

const frameWith = (...names: string[]): AnimationFrame =>
  AnimationFrameSchema.parse({
    frame: 0,
    durationMs: 100,
    attachments: names.map((id) => ({ id, x: 0, y: 0 })),
    events: [{ type: "projectile", assetId: "asset-arrow", attachmentId: "tip", speed: 1, lifetimeMs: 1 }],
  });
const CELL = { frameWidth: 64, frameHeight: 64 };
const releasePoint = (frame: AnimationFrame) => frame.events.at(-1)!;

it.each([
  ["Main Hand!", "mainhand"],
  ["--bow--tip-", "bow-tip"],
  ["main-hand", "main-hand"],
  [" -- ", "point"],
])("stores the name %j as %j", (typed, stored) => {
  expect(pointName(typed)).toBe(stored);
});

it("updates events when a point is renamed, but never those of another point", () => {
  const alone = frameWith("tip", "main-hand");
  renamePoint(alone, 0, "bow");
  expect(releasePoint(alone)).toMatchObject({ attachmentId: "bow" });
  const shared = frameWith("tip", "tip");
  renamePoint(shared, 1, "bow");
  expect(releasePoint(shared)).toMatchObject({ attachmentId: "tip" });
});

it.each([
  [["main-hand", "arrow-origin"], "arrow-origin", 2],
  [["main-hand"], "main-hand", 1],
  [["feet"], "arrow-origin", 2],
])("releases a projectile from a frame with %j at %s", (names, from, points) => {
  const frame = frameWith(...names);
  addProjectileRelease(frame, "asset-arrow", CELL);
  expect(releasePoint(frame)).toMatchObject({ attachmentId: from });
  expect(frame.attachments).toHaveLength(points);
});

it("gives new points unique names", () => {
  const frame = frameWith();
  for (let count = 0; count < 3; count += 1) addPoint(frame, CELL);
  expect(frame.attachments.map(({ id }) => id)).toEqual(["arrow-origin", "arrow-origin-2", "arrow-origin-3"]);
});

it.each([
  [CELL, { x: 24, y: -16 }, { x: 20, y: -20 }],
  [
    { frameWidth: 8, frameHeight: 12 },
    { x: 8, y: -12 },
    { x: 8, y: -12 },
  ],
])("places new boxes and points next to a character of %j", (cell, box, point) => {
  const frame = frameWith();
  addAttackBox(frame, cell);
  addPoint(frame, cell);
  expect([frame.boxes[0]!.shape, frame.attachments[0]]).toMatchObject([box, point]);
});
