import { type AnimationClip, clipOwnerKey } from "../../model/animations";
import { DIRECTION_ABBREVIATIONS } from "../../model/directions";

/** Tag of the clips that were shipped with a picture. The author's own clips don't have it. */
const SHIPPED_TAG = "starter-art";

export const isShippedClip = (clip: AnimationClip): boolean => clip.tags.includes(SHIPPED_TAG);

/**
 * Removes the tag of shipped clips from clips that the author has mirrored, copied or edited. There is no list of the
 * clips that old versions shipped, so edits are found by comparison: a shipped action has the same timing in all
 * directions, so a clip that differs from most of the others was edited.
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

/** Shipped clips have an id made of figure, action and direction. Copies have a different id. */
function hasShippedId({ id, action, direction }: AnimationClip): boolean {
  return [direction, DIRECTION_ABBREVIATIONS[direction]].some((facing) =>
    id.endsWith(`.${action}.${facing}`),
  );
}

/** The parts of a clip that are the same in all directions of a shipped action. Cells and positions differ. */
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
