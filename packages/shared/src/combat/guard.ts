import type { Point } from "../model/identifiers";

/** The fraction of a hit's base power that passes through a guard. */
export const GUARD_DAMAGE_LEAK = 0.35;
/** How long a parried enemy is stunned and can't attack. */
export const PARRY_STAGGER_MS = 700;

export type GuardResult = "none" | "block" | "parry";

interface GuardOptions {
  guarding: boolean;
  /** Whether the attack comes from the guarded side. */
  inArc: boolean;
  guardStartedAtMs?: number;
  nowMs: number;
  parryWindowMs: number;
}

/** Closer than this, the two bodies overlap, so an attack never counts as coming from behind. */
const CLOSE_PX = 10;

/** Whether an attack comes from the front half, including its edge. */
export function isFromAhead(facing: Readonly<Point>, offset: Readonly<Point>): boolean {
  if (Math.hypot(offset.x, offset.y) <= CLOSE_PX) return true;
  return facing.x * offset.x + facing.y * offset.y >= 0;
}

/** Decides whether a hit is parried, is blocked or lands. A guard raised just before the hit parries it. */
export function resolveGuard(options: GuardOptions): GuardResult {
  if (!options.guarding || !options.inArc) return "none";
  if (options.guardStartedAtMs === undefined) return "block";
  const heldMs = options.nowMs - options.guardStartedAtMs;
  return heldMs >= 0 && heldMs <= options.parryWindowMs ? "parry" : "block";
}
