import { clipDuration, frameStart, positionAt } from "@halvane/shared/animation/clip-playback";
import type { AnimationClip } from "@halvane/shared/model/animations";
import type { Skill } from "@halvane/shared/model/skills";
import { type Release, releaseOf } from "./preview-clip";

/** Defaults for a projectile. They have no effect on a skill without one. */
const DEFAULT_SPEED = 260;
const DEFAULT_LIFETIME_MS = 1500;

/** A skill's action, from the first frame to the end of the projectile's flight. */
export interface PreviewAction {
  clip: AnimationClip;
  clipMs: number;
  release: Release | undefined;
  projectileAssetId: string | undefined;
  /** In pixels per second. */
  speed: number;
  lifetimeMs: number;
  endMs: number;
}

export function previewAction(clip: AnimationClip, skill: Skill): PreviewAction {
  const clipMs = clipDuration(clip);
  const release = releaseOf(clip, skill);
  const lifetimeMs = skill.projectileLifetimeMs ?? release?.event?.lifetimeMs ?? DEFAULT_LIFETIME_MS;
  return {
    clip,
    clipMs,
    release,
    projectileAssetId: skill.projectileAssetId ?? release?.event?.assetId,
    speed: skill.projectileSpeed ?? release?.event?.speed ?? DEFAULT_SPEED,
    lifetimeMs,
    endMs: Math.max(clipMs, release ? release.atMs + lifetimeMs : 0),
  };
}

/** The index of the frame at the given time; after the clip, the last frame. */
export function frameAt({ clip, clipMs }: PreviewAction, elapsedMs: number): number {
  return elapsedMs < clipMs ? positionAt(clip, elapsedMs) : clip.frames.length - 1;
}

export function isInFlight({ release, lifetimeMs }: PreviewAction, elapsedMs: number): boolean {
  return release !== undefined && elapsedMs >= release.atMs && elapsedMs < release.atMs + lifetimeMs;
}

/**
 * Returns the earliest time at which the preview looks the same as at the given time, so that an unchanged preview
 * isn't redrawn. While a projectile is in flight, the preview changes constantly.
 */
export function unchangedSince(action: PreviewAction, elapsedMs: number): number {
  if (isInFlight(action, elapsedMs)) return elapsedMs;
  const { clip, clipMs, release, lifetimeMs } = action;
  const changes = [
    frameStart(clip, frameAt(action, elapsedMs)),
    clipMs,
    release ? release.atMs + lifetimeMs : 0,
  ];
  return Math.max(...changes.filter((ms) => ms <= elapsedMs));
}

export function phaseAt(action: PreviewAction, elapsedMs: number): string {
  if (elapsedMs >= action.clipMs) return isInFlight(action, elapsedMs) ? "Projectile in flight" : "Ready";
  const frame = frameAt(action, elapsedMs);
  const { phases } = action.clip;
  if (phases?.activeFrames.includes(frame)) return "Contact";
  return phases?.recoveryFrames.includes(frame) ? "Recovery" : "Wind-up";
}

const LONGEST_STEP_MS = 50;
/** How long the last pose is shown before the preview repeats. */
const HOLD_MS = 650;

/**
 * Advances the preview's time. The step is limited, so that the action doesn't jump ahead after the window was
 * hidden.
 */
export function nextTime(elapsedMs: number, passedMs: number, endMs: number): number {
  return (elapsedMs + Math.min(LONGEST_STEP_MS, passedMs)) % (endMs + HOLD_MS);
}
