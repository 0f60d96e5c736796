import type { AnimationClip, AnimationFrame } from "@halvane/shared/model/animations";

export const MARKERS = {
  startup: { name: "Startup", color: "#e8a04c" },
  active: { name: "Active", color: "#e0576a" },
  recovery: { name: "Recovery", color: "#58a6d8" },
  cancel: { name: "Cancel window", color: "#7ee787" },
} as const;

export type Phase = "startup" | "active" | "recovery";

export function phaseAt({ phases }: AnimationClip, position: number): Phase | undefined {
  if (phases?.startupFrames.includes(position)) return "startup";
  if (phases?.activeFrames.includes(position)) return "active";
  return phases?.recoveryFrames.includes(position) ? "recovery" : undefined;
}

export function isCancelable({ cancelWindows }: AnimationClip, position: number): boolean {
  return cancelWindows.some(({ startFrame, endFrame }) => startFrame <= position && position <= endFrame);
}

/** The markers that the clip uses; undefined if it has neither phases nor cancel windows. */
export function legendOf({ phases, cancelWindows }: AnimationClip): (keyof typeof MARKERS)[] | undefined {
  if (!phases && cancelWindows.length === 0) return undefined;
  return [
    ...(phases?.startupFrames.length ? ["startup" as const] : []),
    ...(phases?.activeFrames.length ? ["active" as const] : []),
    ...(phases?.recoveryFrames.length ? ["recovery" as const] : []),
    ...(cancelWindows.length > 0 ? ["cancel" as const] : []),
  ];
}

/**
 * One letter for each thing the frame does: H hits, P launches a projectile, I makes the character invulnerable, S
 * plays a sound.
 */
export function lettersOf({ boxes, events }: AnimationFrame): string {
  const has = (type: string) => events.some((event) => event.type === type);
  const protects = events.some((event) => event.type === "invulnerability" && event.enabled);
  const hits = boxes.some(({ kind }) => kind === "attack");
  return `${hits ? "H" : ""}${has("projectile") ? "P" : ""}${protects ? "I" : ""}${has("sound") ? "S" : ""}`;
}

export function describeFrame(clip: AnimationClip, position: number): string {
  const phase = phaseAt(clip, position);
  const { durationMs } = clip.frames[position]!;
  const inPhase = phase ? `, ${phase} phase` : "";
  return `Frame ${position + 1}, ${durationMs} ms${inPhase}${isCancelable(clip, position) ? ", cancelable" : ""}`;
}
