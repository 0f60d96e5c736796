/*
 * Tests frame edits, mirroring, onion skins and playback on clips from one builder. The builder
 * gives each frame its own cell number and duration, so a test can follow a frame through an edit
 * or tell from a time which one is shown. Frame edits leave their input as it was, which lets
 * their tests share one clip.
 */
import { describe, expect, it } from "vitest";
import { type AnimationClip, AnimationClipSchema } from "../model/animations";
import { addClipFrame, duplicateClipFrame, moveClipFrame, removeClipFrame } from "./clip-frames";
import { positionAt } from "./clip-playback";
import { mirrorClip, withMirroredClip } from "./mirror-clip";
import { onionSkinFrames } from "./onion-skin";

/**
 * Cell numbers start out equal to positions, so after an edit they show where each frame came
 * from. The extra fields replace the defaults before parsing.
 */
function clipOf(frames: number, fields: object = {}): AnimationClip {
  return AnimationClipSchema.parse({
    id: "hero-walk-east",
    name: "Walk · east",
    assetId: "asset-hero",
    action: "walk",
    direction: "east",
    loop: true,
    frames: Array.from({ length: frames }, (_, frame) => ({
      frame,
      durationMs: 100 + frame,
      attachments: [
        { id: "feet", x: 0, y: 0 },
        { id: "main-hand", x: 5, y: -15 },
      ],
      boxes: [
        { id: "body", kind: "body", shape: { shape: "rectangle", x: 3.5, y: 12.5, width: 4, height: 6 } },
      ],
    })),
    ...fields,
  });
}

const cells = (clip: AnimationClip) => clip.frames.map(({ frame }) => frame);
const phases = (activeFrames: number[]) => ({ startupFrames: [0], activeFrames, recoveryFrames: [] });
const window = (startFrame: number, endFrame: number) => ({ startFrame, endFrame });

describe("editing a clip's frames", () => {
  const clip = clipOf(4, { phases: phases([1, 2, 3]), cancelWindows: [window(1, 3), window(2, 3)] });
  // Each row holds the edited clip, then its expected cells, active frames and windows. Deleting
  // position 2 turns the window 1 to 3 into 1 to 2, and drops the one that started at 2.
  // Duplicating position 1 puts the copy at 2, which joins no phase, so the active frames become
  // 1, 3 and 4.
  it.each([
    ["deleting", removeClipFrame(clip, 2), [0, 1, 3], [1, 2], [window(1, 2)]],
    ["moving to the end", moveClipFrame(clip, 0, 10), [1, 2, 3, 0], [0, 1, 2], [window(0, 2), window(1, 2)]],
    ["moving to the start", moveClipFrame(clip, 3, 0), [3, 0, 1, 2], [2, 3, 0], [window(2, 0), window(3, 0)]],
    ["duplicating", duplicateClipFrame(clip, 1), [0, 1, 1, 2, 3], [1, 3, 4], [window(1, 4), window(3, 4)]],
    ["adding", addClipFrame(clip), [0, 1, 2, 3, 3], [1, 2, 3], [window(1, 3), window(2, 3)]],
  ])("updates frame references when %s", (_edit, edited, order, active, windows) => {
    expect(cells(edited)).toEqual(order);
    expect(edited.phases?.activeFrames).toEqual(active);
    expect(edited.cancelWindows).toEqual(windows);
  });

  it("returns the same clip if there is nothing to do", () => {
    const single = clipOf(1);
    expect(removeClipFrame(single, 0)).toBe(single);
    expect(removeClipFrame(clip, 9)).toBe(clip);
    // The target 7 is limited to 3, the last position, where the frame already is.
    expect(moveClipFrame(clip, 3, 7)).toBe(clip);
    expect(duplicateClipFrame(clip, -1)).toBe(clip);
  });
});

describe("mirroring", () => {
  const east = clipOf(2);
  it("keeps the cells and flips them, with boxes and points on the other side", () => {
    const west = mirrorClip(east, (direction) => `hero-${direction}`)!;
    expect(west).toMatchObject({
      id: "hero-west",
      name: "Walk · west",
      direction: "west",
      mirrored: true,
      mirrorSource: east.id,
    });
    expect(cells(west)).toEqual(cells(east));
    // The comparison tells 0 from -0, so the point at 0 must not become negative zero.
    expect(west.frames[0]!.attachments.map(({ x }) => x)).toEqual([0, -5]);
    // Only the sign of x changes. If x were the left edge, the width would count too, and give
    // -7.5.
    expect(west.frames[0]!.boxes[0]!.shape).toEqual({ ...east.frames[0]!.boxes[0]!.shape, x: -3.5 });
    const back = mirrorClip(west, () => east.id)!;
    expect(back).toEqual({ ...east, mirrorSource: "hero-west" });
    expect(mirrorClip(clipOf(1, { direction: "north" }), () => "")).toBeUndefined();
  });

  it("replaces the set's clip for the mirrored direction, and never reuses another clip's id", () => {
    // Takes an id that the new west clip could get, but faces east, so it must be kept and not
    // replaced.
    const other = clipOf(1, { id: "hero-walk-west", action: "run" });
    const added = withMirroredClip([east, other], east)!;
    expect(added.clips.slice(0, 2)).toEqual([east, other]);
    expect(new Set(added.clips.map(({ id }) => id)).size).toBe(3);
    const again = withMirroredClip(added.clips, east)!;
    expect(again.clips).toEqual(added.clips);
    // The existing west clip is replaced where it stands and keeps its id.
    const short = clipOf(1, { id: "hero.e" });
    const opposite = clipOf(1, { id: "hero.w", direction: "west" });
    expect(withMirroredClip([opposite, short], short)!.clips.map(({ id }) => id)).toEqual([
      "hero.w",
      "hero.e",
    ]);
  });
});

// The last column maps frame positions to opacities: 0.45 one step away, half of that at two. In a
// loop of three, one step back from 0 is 2, and the second steps reach the same two frames, which
// keep the stronger opacity.
it.each([
  [5, false, 0, 2, { 1: 0.45, 2: 0.225 }],
  [3, true, 0, 2, { 2: 0.45, 1: 0.45 }],
  [2, true, 0, 1, { 1: 0.45 }],
  [1, true, 0, 4, {}],
])(
  "shows the onion skins of %i frames (looping: %s) around frame %i, up to %i steps away",
  (frames, loop, at, depth, expected) => {
    const skins = onionSkinFrames(clipOf(frames, { loop }), at, depth);
    expect(Object.fromEntries(skins.map(({ index, opacity }) => [index, opacity]))).toEqual(expected);
  },
);

it("plays each frame for its own duration, in a loop", () => {
  const clip = clipOf(3);
  // The frames last 100, 101 and 102 ms, so they start at 0, 100 and 201. The clip repeats at 303,
  // and 403 is 100 ms into the second round.
  const shown = [0, 99, 100, 200, 201, 302, 303, 403].map((elapsed) => positionAt(clip, elapsed));
  expect(shown).toEqual([0, 0, 1, 1, 2, 2, 0, 1]);
});
