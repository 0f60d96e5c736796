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

/** The animation set and action of a clip: its id without the direction. */
const actionKey = ({ id }: AnimationClip) => id.split(".").slice(0, -1).join(".");

/** The first frame that hits, or the middle frame. */
function contactFrame({ frames, phases }: AnimationClip): AnimationFrame | undefined {
  const position = phases?.activeFrames[0] ?? Math.floor(frames.length / 2);
  return frames[Math.min(position, frames.length - 1)];
}

/**
 * Adds a frame event at the spell origin, on the frame that hits. If the frame has no spell origin, adds one at the
 * first available anchor. Skips clips without any anchor, and clips that already have an event of this type.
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

/** Adds the frame events that launch enemy projectiles from the hand. Changes the clips in place. */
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

/** Adds the frame events for particles that rise from the hand during casting. Changes the clips in place. */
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
