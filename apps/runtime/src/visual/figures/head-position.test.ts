/*
 * Checks the order in which the head is looked for (head-top point, head point, hurt boxes, top of
 * the picture) and the feedback height that is derived from it. The feet are at y 200, and points
 * in a frame are relative to them.
 */
import type { AnimationFrame } from "@halvane/shared/model/animations";
import { expect, it } from "vitest";
import { entityFeedbackY, entityHeadPosition } from "./head-position";

const figure = { x: 100, y: 200, scaleX: 1, scaleY: 1, displayOriginY: 44 };
const frame = (changes: Partial<AnimationFrame>): AnimationFrame => ({
  frame: 0,
  durationMs: 100,
  attachments: [],
  boxes: [],
  events: [],
  ...changes,
});
const head = { id: "head", x: 2, y: -30 };
const hurt = { id: "hurt", kind: "hurt", damageMultiplier: 1 } as const;

// The headroom of 4 grows with the figure: (-30 - 4) * 2 = -68 gives y 132. Of the hurt boxes, the
// rectangle reaches -28 and the circle only -16, so the result is 200 - 28 - 4 = 168.
it.each([
  ["the head-top point", { attachments: [head, { id: "head-top", x: 3, y: -40 }] }, {}, { x: 103, y: 160 }],
  ["above the head point", { attachments: [head] }, {}, { x: 102, y: 166 }],
  ["above the head point, enlarged", { attachments: [head] }, { scaleX: 2, scaleY: 2 }, { x: 104, y: 132 }],
  [
    "above the highest hurt box",
    {
      boxes: [
        { ...hurt, shape: { shape: "rectangle" as const, x: 0, y: -20, width: 10, height: 16 } },
        { ...hurt, shape: { shape: "circle" as const, x: 0, y: -10, radius: 6 } },
      ],
    },
    {},
    { x: 100, y: 168 },
  ],
  ["the top of the picture", {}, {}, { x: 100, y: 156 }],
])("finds the top of a character's head: %s", (_case, data, changes, expected) => {
  expect(entityHeadPosition({ ...figure, ...changes }, frame(data))).toEqual(expected);
});

it("shows feedback between feet and head, never below the feet", () => {
  expect(entityFeedbackY(figure, frame({ attachments: [{ id: "head-top", x: 0, y: -40 }] }))).toBe(170);
  // A head below the feet counts as 1 pixel above them: 200 - 1 * 0.5.
  expect(entityFeedbackY(figure, frame({ attachments: [{ id: "head-top", x: 0, y: 5 }] }), 0.5)).toBe(199.5);
});
