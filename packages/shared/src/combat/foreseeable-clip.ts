import type { AnimationClip } from "../model/animations";
import { strikes } from "./skill-clips";

/** A human notices a blow after a quarter of a second, and needs as long again to have done something about it. */
export const LEAST_WARNING_MS = 440;

const foreseeable = new WeakMap<AnimationClip, AnimationClip>();

/** The attack as a foe shows it: it stays drawn back until whoever watches could block or dodge. */
export function foreseeableClip(clip: AnimationClip): AnimationClip {
  let shown = foreseeable.get(clip);
  if (!shown) {
    shown = drawnBack(clip);
    foreseeable.set(clip, shown);
  }
  return shown;
}

function drawnBack(clip: AnimationClip): AnimationClip {
  const striking = clip.frames.findIndex(strikes);
  const warningMs = clip.frames.slice(0, striking).reduce((sum, { durationMs }) => sum + durationMs, 0);
  const pose = clip.frames[Math.max(0, striking - 1)];
  if (striking < 0 || !pose || warningMs >= LEAST_WARNING_MS) return clip;
  const held = {
    ...pose,
    durationMs: LEAST_WARNING_MS - warningMs,
    boxes: pose.boxes.filter(({ kind }) => kind !== "attack"),
    events: [],
  };
  // What counts frames would be wrong by one, and foes have no use for it.
  const { phases: _phases, ...rest } = clip;
  return {
    ...rest,
    id: `${clip.id}__foreseeable`,
    frames: clip.frames.toSpliced(striking, 0, held),
    cancelWindows: [],
  };
}
