/*
 * Checks that `foreseeableClip` gives every blow enough warning by repeating the pose before it,
 * and that it returns other clips untouched. Each clip is built from a list of durations and the
 * index of the frame that strikes.
 */
import { expect, it } from "vitest";
import { createSmallProject } from "../fixtures/small-project";
import type { AnimationBox, AnimationClip } from "../model/animations";
import { foreseeableClip, LEAST_WARNING_MS } from "./foreseeable-clip";
import { strikes } from "./skill-clips";

const [example] = createSmallProject().animations;
const blow: AnimationBox = {
  id: "blow",
  kind: "attack",
  damageMultiplier: 1,
  shape: { shape: "circle", x: 8, y: -19, radius: 7 },
};

/** A clip of such frames; the marked one strikes. */
function clipOf(durations: readonly number[], striking: number): AnimationClip {
  const frames = durations.map((durationMs, index) => ({
    frame: index,
    durationMs,
    attachments: [],
    boxes: index === striking ? [blow] : [],
    events: [],
  }));
  return { ...example!, frames };
}

// With 70 ms before the strike, frame 0 is repeated for the missing 370 ms. Without a wind-up, the
// striking frame itself is the pose, held for the full 440 ms.
it.each([
  ["a quick blow", [70, 70, 70], 1, [0, 0, 1, 2]],
  ["a blow without a wind-up", [70, 70], 0, [0, 0, 1]],
])("holds the pose before %s", (_name, durations, striking, cells) => {
  const source = clipOf(durations, striking);
  const { frames, id } = foreseeableClip(source);
  // The held copy has no attack boxes, so this finds the real strike even if both show the same
  // picture.
  const first = frames.findIndex(strikes);
  const warningMs = frames.slice(0, first).reduce((sum, { durationMs }) => sum + durationMs, 0);
  expect([warningMs, frames.map(({ frame }) => frame)]).toEqual([LEAST_WARNING_MS, cells]);
  expect(id).not.toBe(source.id);
});

// A warning of exactly the minimum is enough, and -1 marks no frame as striking.
it.each([
  ["that warns for long enough", clipOf([LEAST_WARNING_MS, 70], 1)],
  ["that strikes nobody", clipOf([70, 70], -1)],
])("leaves a clip alone %s", (_name, clip) => {
  expect(foreseeableClip(clip)).toBe(clip);
});
