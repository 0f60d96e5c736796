import { frameBoxes } from "@halvane/shared/combat/geometry";
import type { WorldCircle } from "@halvane/shared/combat/hit-shapes";
import type { AnimationClip } from "@halvane/shared/model/animations";
import type { Point } from "@halvane/shared/model/identifiers";
import type { Skill } from "@halvane/shared/model/skills";
import { DEFAULT_EFFECTS } from "../../core/default-effects";
import { totalDuration } from "../../visual/figures/clip-timing";

/**
 * In pixels. Enemies and followers approach until the target is `margin` closer than their attack can reach, with a
 * tolerance of `slack`. `least` is the shortest reach.
 */
export const REACH = { least: 20, margin: 8, slack: 1 } as const;

const SHORTEST_PAUSE_MS = 700;
const CAST = { msWithoutClip: 500, usualMs: 350, leastMs: 250 } as const;

/** Whether the skill hits the area around an enemy, at any distance. */
export function isBlast({ target }: Skill): boolean {
  return target === "nearest-enemy" || target === "all-enemies" || target === "circle";
}

const withoutAttackBoxes = new WeakMap<AnimationClip, boolean>();

/** Whether the skill hits the area around its target, because it has no animation or no attack boxes. */
export function hitsAroundTarget(clip: AnimationClip | undefined, { projectileAssetId }: Skill): boolean {
  if (projectileAssetId || !clip) return !projectileAssetId;
  let without = withoutAttackBoxes.get(clip);
  if (without === undefined) {
    without = clip.frames.every((frame) => frameBoxes(frame, "attack").length === 0);
    withoutAttackBoxes.set(clip, without);
  }
  return without;
}

/** The largest distance to the target. */
export function blastReach({ range }: Skill): number {
  return Math.max(REACH.least, range);
}

export function blastCircle({ hitbox }: Skill, { x, y }: Readonly<Point>): WorldCircle {
  const radius = hitbox.shape === "circle" ? hitbox.radius : Math.max(hitbox.width, hitbox.height) / 2;
  return { shape: "circle", x, y, radius };
}

export function blastEffect(
  { effectAssetId }: Skill,
  { x, y, radius }: WorldCircle,
): [assetId: string, x: number, y: number] {
  return [effectAssetId ?? DEFAULT_EFFECTS.impact, x, y - Math.round(radius / 2)];
}

export function pauseAfter({ cooldownMs, recoveryMs }: Skill): number {
  return Math.max(SHORTEST_PAUSE_MS, cooldownMs + recoveryMs);
}

export function castDuration(clip: AnimationClip | undefined): number {
  return clip ? totalDuration(clip) : CAST.msWithoutClip;
}

/** The time from the start of a cast until it hits. */
export function castDelay({ castTimeMs }: Skill, clip: AnimationClip | undefined): number {
  return Math.max(CAST.leastMs, Math.min(castTimeMs || CAST.usualMs, castDuration(clip)));
}
