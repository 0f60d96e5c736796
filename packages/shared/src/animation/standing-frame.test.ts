import { expect, it } from "vitest";
import { standingFrame } from "./standing-frame";

it.each([
  ["in the first frame", [4, 5], 4],
  ["in the first frame", [0, 1, 2, 3], 0],
  ["in the middle frame", [6, 7, 8], 7],
  ["in the frame between two steps", [6, 7, 8, 7], 7],
  ["in the frame between two steps", [7, 6, 7, 8], 7],
])("shows a character standing %s of the walking frames %s", (_, cells, expected) => {
  const steps = cells.map((frame) => ({ frame, durationMs: 100, boxes: [], attachments: [], events: [] }));
  expect(standingFrame(steps)?.frame).toBe(expected);
});
