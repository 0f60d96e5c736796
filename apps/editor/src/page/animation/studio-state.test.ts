import type { AnimationClip, AnimationFrame } from "@halvane/shared/model/animations";
import { expect, it } from "vitest";
import { positionIn } from "./studio-state";

it("follows the current frame when frames move, and keeps its index when it is edited or deleted", () => {
  const [a, b, c, edited] = Array.from({ length: 4 }, () => ({}) as AnimationFrame);
  const clipOf = (...frames: (AnimationFrame | undefined)[]) => ({ id: "walk", frames }) as AnimationClip;
  const { frames } = clipOf(a, b, c);
  const placeIn = (clip: AnimationClip) => positionIn(clip, { clipId: "walk", position: 1, frames });
  expect(placeIn(clipOf(b, a, c))).toBe(0);
  expect(placeIn(clipOf(a, a, b, c))).toBe(2);
  expect(placeIn(clipOf(a, edited, c))).toBe(1);
  expect(placeIn(clipOf(a))).toBe(0);
  expect(placeIn({ ...clipOf(a, b, c), id: "run" })).toBe(0);
});
