import { type AnimationClip, clipOwnerKey } from "../../model/animations";
import { DIRECTION_ABBREVIATIONS } from "../../model/directions";

/** Carried by the clips that came with a picture, in contrast to those that the author has cut from it. */
const SHIPPED_TAG = "starter-art";

export const isShippedClip = (clip: AnimationClip): boolean => clip.tags.includes(SHIPPED_TAG);

/**
 * Takes the mark of shipped clips from those among them that the author has mirrored, copied or edited since. There is
 * no list of what was once shipped, but its clips moved alike in all directions: one that differs from most was edited.
 */
export function unmarkAuthorsClips(clips: readonly AnimationClip[]): void {
  const untouched = clips
    .filter((clip) => isShippedClip(clip) && !clip.mirrorSource && hasShippedId(clip))
    .map((clip) => ({ clip, gesture: gestureOf(clip), movement: movementOf(clip) }));
  const asShipped = new Set(
    untouched
      .filter(({ gesture, movement }) => {
        const facings = untouched.filter((other) => other.gesture === gesture);
        return 2 * facings.filter((other) => other.movement === movement).length > facings.length;
      })
      .map(({ clip }) => clip),
  );
  for (const clip of clips) {
    if (!asShipped.has(clip)) clip.tags = clip.tags.filter((tag) => tag !== SHIPPED_TAG);
  }
}

const gestureOf = (clip: AnimationClip) => JSON.stringify([clipOwnerKey(clip), clip.assetId, clip.action]);

/** The names of shipped clips are made of their figure, action and direction; a copy has another one. */
function hasShippedId({ id, action, direction }: AnimationClip): boolean {
  return [direction, DIRECTION_ABBREVIATIONS[direction]].some((facing) =>
    id.endsWith(`.${action}.${facing}`),
  );
}

/** What is the same for all directions: neither cells nor places. */
function movementOf(clip: AnimationClip): string {
  const { loop, holdFinalFrame, movementLock, rotationLock, interruptible, endBehavior } = clip;
  const frames = clip.frames.map(({ durationMs, events, boxes, attachments }) => [
    durationMs,
    events,
    boxes.map(({ kind, damageMultiplier }) => [kind, damageMultiplier]),
    attachments.map(({ id }) => id),
  ]);
  const flags = [loop, holdFinalFrame, movementLock, rotationLock, interruptible, endBehavior];
  return JSON.stringify([frames, flags, clip.phases, clip.cancelWindows]);
}
