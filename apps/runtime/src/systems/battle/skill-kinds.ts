import { frameBoxes } from "@halvane/shared/combat/geometry";
import type { WorldCircle } from "@halvane/shared/combat/hit-shapes";
import type { AnimationClip } from "@halvane/shared/model/animations";
import type { Point } from "@halvane/shared/model/identifiers";
import type { Skill } from "@halvane/shared/model/skills";
import { DEFAULT_EFFECTS } from "../../core/default-effects";
import { totalDuration } from "../../visual/figures/clip-timing";

/**
 * How near fighters go, in pixels. A blow is begun this much within the reach of its picture, give or take the slack.
 */
export const REACH = { least: 20, margin: 8, slack: 1 } as const;

const SHORTEST_PAUSE_MS = 700;
const CAST = { msWithoutClip: 500, usualMs: 350, leastMs: 250 } as const;

/** Goes off at an enemy's place, however far that is. */
export function isBlast({ target }: Skill): boolean {
  return target === "nearest-enemy" || target === "all-enemies" || target === "circle";
}

const blowless = new WeakMap<AnimationClip, boolean>();

/** A skill without pictures, or whose pictures strike nobody, goes off at its target's place instead. */
export function goesOffAtTarget(clip: AnimationClip | undefined, { projectileAssetId }: Skill): boolean {
  if (projectileAssetId || !clip) return !projectileAssetId;
  let without = blowless.get(clip);
  if (without === undefined) {
    without = clip.frames.every((frame) => frameBoxes(frame, "attack").length === 0);
    blowless.set(clip, without);
  }
  return without;
}

/** How far away its target may be. */
export function blastReach({ range }: Skill): number {
  return Math.max(REACH.least, range);
}

export function blastCircle({ hitbox }: Skill, { x, y }: Readonly<Point>): WorldCircle {
  const radius = hitbox.shape === "circle" ? hitbox.radius : Math.max(hitbox.width, hitbox.height) / 2;
  return { shape: "circle", x, y, radius };
}

/** The picture of a blast, and where it is shown. */
export function blastEffect(
  { effectAssetId }: Skill,
  { x, y, radius }: WorldCircle,
): [assetId: string, x: number, y: number] {
  return [effectAssetId ?? DEFAULT_EFFECTS.impact, x, y - Math.round(radius / 2)];
}

/** From one attack of a fighter to the next. */
export function pauseAfter({ cooldownMs, recoveryMs }: Skill): number {
  return Math.max(SHORTEST_PAUSE_MS, cooldownMs + recoveryMs);
}

export function castDuration(clip: AnimationClip | undefined): number {
  return clip ? totalDuration(clip) : CAST.msWithoutClip;
}

/** From the start of a cast until it lands. */
export function castDelay({ castTimeMs }: Skill, clip: AnimationClip | undefined): number {
  return Math.max(CAST.leastMs, Math.min(castTimeMs || CAST.usualMs, castDuration(clip)));
}
