import { expect, it } from "vitest";
import { standingFrame } from "./standing-frame";

it.each([
  ["as they begin", [4, 5], 4],
  ["as they begin", [0, 1, 2, 3], 0],
  ["on both feet between three pictures", [6, 7, 8], 7],
  ["on both feet, also when these go to and fro", [6, 7, 8, 7], 7],
  ["on both feet, also when these begin so", [7, 6, 7, 8], 7],
])("stands %s with the walking frames %s", (_, cells, expected) => {
  const steps = cells.map((frame) => ({ frame, durationMs: 100, boxes: [], attachments: [], events: [] }));
  expect(standingFrame(steps)?.frame).toBe(expected);
});
