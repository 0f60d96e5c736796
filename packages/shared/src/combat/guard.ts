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

/** A guard raised just before the blow parries it. */
export function resolveGuard(options: GuardOptions): GuardResult {
  if (!options.guarding || !options.inArc) return "none";
  if (options.guardStartedAtMs === undefined) return "block";
  const heldMs = options.nowMs - options.guardStartedAtMs;
  return heldMs >= 0 && heldMs <= options.parryWindowMs ? "parry" : "block";
}

export function guardDamageMultiplier(result: GuardResult, blockLeak: number): number {
  if (result === "parry") return 0;
  return result === "block" ? blockLeak : 1;
}
