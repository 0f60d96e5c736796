/*
 * Edits a clip's frame list and returns a new clip, leaving the given one unchanged. Removing,
 * moving and duplicating each build the new list, then describe the change as a function from old
 * to new positions, by which phases and cancel windows are rewritten. An edit that has nothing to
 * do returns the same object.
 */
import type { AnimationClip, AnimationFrame } from "../model/animations";

const NEW_FRAME: AnimationFrame = { frame: 0, durationMs: 100, attachments: [], boxes: [], events: [] };

/** Updates phases and cancel windows after frames have moved, because both refer to frames by position. */
export function remapFrameReferences(
  clip: AnimationClip,
  newPosition: (old: number) => number | undefined,
): AnimationClip {
  const remap = (positions: readonly number[]) =>
    positions.map(newPosition).filter((position) => position !== undefined);
  // A window that starts or ends on a removed frame is dropped whole, not shortened.
  const cancelWindows = clip.cancelWindows.flatMap((window) => {
    const startFrame = newPosition(window.startFrame);
    const endFrame = newPosition(window.endFrame);
    return startFrame === undefined || endFrame === undefined ? [] : [{ startFrame, endFrame }];
  });
  if (!clip.phases) return { ...clip, cancelWindows };
  const { startupFrames, activeFrames, recoveryFrames } = clip.phases;
  const phases = {
    startupFrames: remap(startupFrames),
    activeFrames: remap(activeFrames),
    recoveryFrames: remap(recoveryFrames),
  };
  return { ...clip, cancelWindows, phases };
}

/** Removes a frame, except if it's the clip's only one. */
export function removeClipFrame(clip: AnimationClip, position: number): AnimationClip {
  if (clip.frames.length <= 1 || !clip.frames[position]) return clip;
  return remapFrameReferences({ ...clip, frames: clip.frames.toSpliced(position, 1) }, (old) => {
    if (old === position) return undefined;
    return old > position ? old - 1 : old;
  });
}

export function moveClipFrame(clip: AnimationClip, from: number, to: number): AnimationClip {
  const moved = clip.frames[from];
  const target = Math.min(clip.frames.length - 1, Math.max(0, to));
  if (!moved || target === from) return clip;
  const frames = clip.frames.toSpliced(from, 1).toSpliced(target, 0, moved);
  // Moving 0 to 3 shifts 1, 2 and 3 down by one; moving 3 to 0 shifts 0, 1 and 2 up.
  return remapFrameReferences({ ...clip, frames }, (old) => {
    if (old === from) return target;
    if (old > from && old <= target) return old - 1;
    if (old < from && old >= target) return old + 1;
    return old;
  });
}

export function duplicateClipFrame(clip: AnimationClip, position: number): AnimationClip {
  const frame = clip.frames[position];
  if (!frame) return clip;
  // A deep copy, so that the two frames don't share their attachments or boxes.
  const frames = clip.frames.toSpliced(position + 1, 0, structuredClone(frame));
  return remapFrameReferences({ ...clip, frames }, (old) => (old > position ? old + 1 : old));
}

/** Adds a copy of the last frame at the end. */
export function addClipFrame(clip: AnimationClip): AnimationClip {
  // Nothing before the end moves, so references stay valid without remapping.
  return { ...clip, frames: [...clip.frames, structuredClone(clip.frames.at(-1) ?? NEW_FRAME)] };
}
