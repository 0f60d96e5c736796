import type { Point } from "../model/identifiers";

/** The share of a blow's base power that a block lets through. */
export const GUARD_DAMAGE_LEAK = 0.35;
/** How long a parried enemy is stunned and kept from attacking. */
export const PARRY_STAGGER_MS = 700;

export type GuardResult = "none" | "block" | "parry";

interface GuardOptions {
  guarding: boolean;
  /** Whether the blow comes from where the guard faces. */
  inArc: boolean;
  guardStartedAtMs?: number;
  nowMs: number;
  parryWindowMs: number;
}

/** Nearer than this an attacker stands before nobody's back: the two bodies overlap. */
const CLOSE_PX = 10;

/** Whether a blow from an offset comes from where somebody faces: the half ahead, its edge included. */
export function isFromAhead(facing: Readonly<Point>, offset: Readonly<Point>): boolean {
  if (Math.hypot(offset.x, offset.y) <= CLOSE_PX) return true;
  return facing.x * offset.x + facing.y * offset.y >= 0;
}

/** A guard raised just before the blow parries it. */
export function resolveGuard(options: GuardOptions): GuardResult {
  if (!options.guarding || !options.inArc) return "none";
  if (options.guardStartedAtMs === undefined) return "block";
  const heldMs = options.nowMs - options.guardStartedAtMs;
  return heldMs >= 0 && heldMs <= options.parryWindowMs ? "parry" : "block";
}
