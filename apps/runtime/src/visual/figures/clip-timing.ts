import type { AnimationClip, AnimationFrame } from "@halvane/shared/model/animations";
import type { AnimationFrameEvent } from "@halvane/shared/model/frame-events";

/** All times are in milliseconds from the animation's start. */

export interface ProjectileMarker {
  atMs: number;
  event: Extract<AnimationFrameEvent, { type: "projectile" }>;
}

export function totalDuration(clip: AnimationClip): number {
  return clip.frames.reduce((sum, frame) => sum + frame.durationMs, 0);
}

export function firstProjectile(clip: AnimationClip): ProjectileMarker | undefined {
  let startMs = 0;
  for (const frame of clip.frames) {
    const event = frame.events.find((candidate) => candidate.type === "projectile");
    if (event) return { atMs: startMs, event };
    startMs += frame.durationMs;
  }
  return undefined;
}

const protects = ({ events }: AnimationFrame) =>
  events.some((event) => event.type === "invulnerability" && event.enabled);

export function protectsAfter({ frames }: AnimationClip, position: number): boolean {
  return frames.some((frame, index) => index > position && protects(frame));
}

/** The time until the last invulnerable frame ends, from the animation's start. */
export function invulnerabilitySpan(clip: AnimationClip): number | undefined {
  let endMs = 0;
  let span: number | undefined;
  for (const frame of clip.frames) {
    endMs += frame.durationMs;
    if (protects(frame)) span = endMs;
  }
  return span;
}

export function inCancelWindow(clip: AnimationClip, position: number): boolean {
  return clip.cancelWindows.some(
    ({ startFrame, endFrame }) => startFrame <= position && position <= endFrame,
  );
}
