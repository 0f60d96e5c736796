import type { AnimationClip, AnimationFrame } from "../../model/animations";
import type { AnimationFrameEvent } from "../../model/frame-events";

const SPELL_ORIGIN = "spell-origin";

const PROJECTILES: ReadonlyMap<string, string> = new Map([
  ["spitter.release", "asset-projectile-corruption"],
  ["grave_warden.ranged-attack", "asset-projectile-corruption"],
]);

const PLUME_COLORS: ReadonlyMap<string, string> = new Map([
  ["nadia.cast", "#8fb8ff"],
  ["grave_caller.cast", "#a86bd8"],
  ["spitter.release", "#8fd06a"],
]);

/** Figure and action: an id without its direction. */
const actionKey = ({ id }: AnimationClip) => id.split(".").slice(0, -1).join(".");

/** The frame that strikes, or the middle one. */
function contactFrame({ frames, phases }: AnimationClip): AnimationFrame | undefined {
  const position = phases?.activeFrames[0] ?? Math.floor(frames.length / 2);
  return frames[Math.min(position, frames.length - 1)];
}

/**
 * Lets the event happen where the figure's hand is, on the frame that strikes. Clips that have such an event already,
 * or no hand to start from, stay as they are.
 */
function addAtSpellOrigin(clip: AnimationClip, anchors: readonly string[], event: AnimationFrameEvent): void {
  if (clip.frames.some(({ events }) => events.some(({ type }) => type === event.type))) return;
  const frame = contactFrame(clip);
  if (!frame) return;
  const pointOf = (id: string) => frame.attachments.find((point) => point.id === id);
  if (!pointOf(SPELL_ORIGIN)) {
    const anchor = anchors.flatMap((id) => pointOf(id) ?? [])[0];
    if (!anchor) return;
    frame.attachments.push({ id: SPELL_ORIGIN, x: anchor.x, y: anchor.y });
  }
  frame.events.push(event);
}

/** Shots leave the hand in the moment in which it opens. Changes the clips in place. */
export function authorEnemyProjectileEvents(clips: readonly AnimationClip[]): void {
  for (const clip of clips) {
    const assetId = PROJECTILES.get(actionKey(clip));
    if (!assetId) continue;
    addAtSpellOrigin(clip, ["main-hand", "staff-origin", "chest", "center"], {
      type: "projectile",
      assetId,
      attachmentId: SPELL_ORIGIN,
      speed: 175,
      lifetimeMs: 1800,
    });
  }
}

/** Sparks rise from the hand that casts. Changes the clips in place. */
export function authorCastParticleEvents(clips: readonly AnimationClip[]): void {
  for (const clip of clips) {
    const color = PLUME_COLORS.get(actionKey(clip));
    if (!color) continue;
    addAtSpellOrigin(clip, ["main-hand", "chest"], {
      type: "particle",
      attachmentId: SPELL_ORIGIN,
      count: 18,
      color,
      speed: 70,
      spreadDegrees: 55,
      lifetimeMs: 620,
      gravity: -140,
      size: 4,
      endScale: 0.15,
    });
  }
}
