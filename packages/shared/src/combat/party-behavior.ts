/*
 * Decides what a party member controlled by the AI does next, without changing any state. A caller
 * passes a snapshot of the battle either to the authored rules or to the actor's built-in
 * behavior, and both give the same kind of decision, with a reason to display. The cooldown key
 * links a decision to the next call: the context's cooldown check is asked about the same keys
 * that `cooldownKeyFor` derives. When nothing applies, the member follows.
 */
import type { Actor, PartyBehaviorRule } from "../model/actors";

/**
 * Inclusive. Also the limit within which a ranged member without a projectile skill attacks.
 */
export const BALANCED_ENGAGE_RANGE = 220;
export const DEFENSIVE_GUARD_RANGE = 150;
/** Archers step back below the minimum and come closer above the maximum. */
export const RANGED_MIN_DISTANCE = 150;
export const RANGED_MAX_DISTANCE = 260;
/**
 * Exclusive: an ally at exactly this fraction isn't healed.
 */
export const HEAL_ALLY_THRESHOLD = 0.5;
export const SUPPORT_ENGAGE_RANGE = 220;

/**
 * The state of the battle for a party member's AI. Distances are in pixels. HP and MP are fractions of their maximum.
 */
export interface PartyAiContext {
  /** Undefined if no enemy is alive. */
  nearestEnemyDistance?: number;
  selfHpFraction: number;
  selfMpFraction: number;
  /** 1 if no ally is hurt. */
  lowestAllyHpFraction: number;
  /**
   * Up to this distance, defensive and ranged members attack instead of guarding, retreating or
   * shooting.
   */
  basicAttackRange: number;
  /** Whether a wall has recently stopped the member's retreat. If so, the member shoots instead of retreating. */
  isCornered?: boolean;
  healSkillId?: string;
  supportSkillId?: string;
  projectileSkillId?: string;
  /** `bucket` is the result of `cooldownKeyFor`. */
  isCooldownReady(bucket: string): boolean;
}

/** The next action of a party member. */
export interface PartyDecision {
  /** Null if the actor's built-in behavior chose the action, not an author's rule. */
  ruleId: string | null;
  action: PartyBehaviorRule["action"];
  skillId?: string;
  /** Whether the action is still on cooldown. */
  coolingDown: boolean;
  /** Shown to the author in the debug overlay. */
  reason: string;
}

/**
 * What a built-in behavior returns. `because` becomes the middle of the reason, and a missing
 * `coolingDown` means false.
 */
type Conclusion = Pick<PartyDecision, "action" | "skillId"> & { because: string; coolingDown?: boolean };

/**
 * Chooses the rule with the highest priority whose condition is true and that isn't on cooldown. If every rule with a
 * true condition is on cooldown, chooses the one with the highest priority.
 */
export function evaluatePartyRules(
  rules: readonly PartyBehaviorRule[],
  context: PartyAiContext,
): PartyDecision {
  // The sort is stable, so rules with equal priority stay in the author's order. `filter` and
  // `toSorted` both return new arrays, which leaves the caller's list untouched.
  const byPriority = rules.filter(({ enabled }) => enabled).toSorted((a, b) => b.priority - a.priority);
  const holding = byPriority.filter((rule) => conditionHolds(rule, context));
  // With priorities 9 and 1 both holding and the first on cooldown, the second is chosen. If both
  // are on cooldown, `holding[0]` is the one with priority 9, and the result is marked as cooling
  // down.
  const chosen = holding.find(({ id }) => context.isCooldownReady(id)) ?? holding[0];
  if (!chosen)
    return { ruleId: null, action: "follow", coolingDown: false, reason: "no rule matched → follow" };
  const coolingDown = !context.isCooldownReady(chosen.id);
  const { id, action, skillId } = chosen;
  const reason = `rule '${id}': ${conditionText(chosen, context)} → ${actionText(chosen)}`;
  return {
    ruleId: id,
    action,
    ...(skillId && { skillId }),
    coolingDown,
    reason: reason + recharging(coolingDown),
  };
}

export function conditionHolds(
  { condition, threshold }: Pick<PartyBehaviorRule, "condition" | "threshold">,
  context: PartyAiContext,
): boolean {
  // Undefined without a living enemy, which makes both distance conditions false. "enemy-far"
  // therefore needs an enemy to exist.
  const distance = context.nearestEnemyDistance;
  switch (condition) {
    case "always":
      return true;
    case "enemy-near":
      return distance !== undefined && distance <= threshold;
    case "enemy-far":
      return distance !== undefined && distance > threshold;
    case "ally-hp-below":
      return context.lowestAllyHpFraction < threshold;
    case "self-hp-below":
      return context.selfHpFraction < threshold;
    case "mp-above":
      return context.selfMpFraction > threshold;
  }
}

export function conditionText(
  { condition, threshold }: Pick<PartyBehaviorRule, "condition" | "threshold">,
  context: PartyAiContext,
): string {
  switch (condition) {
    case "always":
      return "always";
    case "enemy-near":
      return `enemy-near ${pixels(context.nearestEnemyDistance)} ≤ ${pixels(threshold)}`;
    case "enemy-far":
      return `enemy-far ${pixels(context.nearestEnemyDistance)} > ${pixels(threshold)}`;
    case "ally-hp-below":
      return `ally-hp ${percent(context.lowestAllyHpFraction)} < ${percent(threshold)}`;
    case "self-hp-below":
      return `self-hp ${percent(context.selfHpFraction)} < ${percent(threshold)}`;
    case "mp-above":
      return `mp ${percent(context.selfMpFraction)} > ${percent(threshold)}`;
  }
}

export function actionText({ action, skillId }: Pick<PartyDecision, "action" | "skillId">): string {
  // The skill is named only for "use-skill", even if a rule with another action carries a skill
  // id.
  return action === "use-skill" && skillId ? `use-skill (${skillId})` : action;
}

/** Decides the next action of an actor without rules, from the actor's built-in behavior. */
export function defaultBehaviorDecision(
  behavior: Actor["partyBehavior"],
  context: PartyAiContext,
): PartyDecision {
  // Takes out `because` so that only the action and the skill are spread into the decision.
  const { because, coolingDown = false, ...decision } = BEHAVIORS[behavior](context);
  const action = behavior === "manual" ? "" : ` → ${actionText(decision)}`;
  const reason = `behavior '${behavior}': ${because}${action}${recharging(coolingDown)}`;
  return { ruleId: null, ...decision, coolingDown, reason };
}

/**
 * The healer, support and ranged behaviors build the same "use-skill:<id>" text by hand for their
 * cooldown checks. If the format changes here, it has to change there too, or they'd ask about a
 * key that is never used.
 */
export function cooldownKeyFor({ ruleId, action, skillId }: PartyDecision): string {
  return ruleId ?? (skillId ? `${action}:${skillId}` : action);
}

const BEHAVIORS: Record<Actor["partyBehavior"], (context: PartyAiContext) => Conclusion> = {
  aggressive({ nearestEnemyDistance: distance }) {
    if (distance === undefined) return follow("no enemy");
    return { action: "attack", because: `enemy ${pixels(distance)} sighted` };
  },

  balanced({ nearestEnemyDistance: distance }) {
    if (distance === undefined || distance > BALANCED_ENGAGE_RANGE) {
      return follow(`no enemy within ${BALANCED_ENGAGE_RANGE}px`);
    }
    return { action: "attack", because: `enemy ${pixels(distance)} ≤ ${BALANCED_ENGAGE_RANGE}px` };
  },

  // Without an enemy the distance is infinite, so it fails the attack check and ends in following.
  defensive({ nearestEnemyDistance: distance = Number.POSITIVE_INFINITY, basicAttackRange }) {
    if (distance <= basicAttackRange) {
      return { action: "attack", because: `enemy adjacent ${pixels(distance)}` };
    }
    if (distance > DEFENSIVE_GUARD_RANGE) return follow(`no enemy within ${DEFENSIVE_GUARD_RANGE}px`);
    return { action: "guard", because: `enemy ${pixels(distance)} ≤ ${DEFENSIVE_GUARD_RANGE}px` };
  },

  healer({ healSkillId, lowestAllyHpFraction, isCooldownReady }) {
    const threshold = percent(HEAL_ALLY_THRESHOLD);
    if (!healSkillId) return follow("no healing skill");
    if (lowestAllyHpFraction >= HEAL_ALLY_THRESHOLD) return follow(`allies above ${threshold} hp`);
    // Gives up the turn to follow, whereas the ranged behavior returns its shot marked as cooling
    // down.
    if (!isCooldownReady(`use-skill:${healSkillId}`)) return follow("heal recharging");
    return {
      action: "use-skill",
      skillId: healSkillId,
      because: `ally hp ${percent(lowestAllyHpFraction)} < ${threshold}`,
    };
  },

  support({ supportSkillId, nearestEnemyDistance: distance, isCooldownReady }) {
    if (!supportSkillId) return follow("no support skill");
    if (distance === undefined || distance > SUPPORT_ENGAGE_RANGE) {
      return follow(`no enemy within ${SUPPORT_ENGAGE_RANGE}px`);
    }
    if (!isCooldownReady(`use-skill:${supportSkillId}`)) return follow("support skill recharging");
    return {
      action: "use-skill",
      skillId: supportSkillId,
      because: `enemy ${pixels(distance)} ≤ ${SUPPORT_ENGAGE_RANGE}px`,
    };
  },

  // The order of the checks matters. With a basic range of 40, an enemy at 40 is attacked, at 149
  // the member retreats, from 150 to 260 it shoots, and beyond that it follows.
  ranged({
    projectileSkillId,
    nearestEnemyDistance: distance,
    basicAttackRange,
    isCornered = false,
    isCooldownReady,
  }) {
    if (distance === undefined) return follow("no enemy");
    if (!projectileSkillId) {
      if (distance > BALANCED_ENGAGE_RANGE) {
        return follow(`no projectile skill, no enemy within ${BALANCED_ENGAGE_RANGE}px`);
      }
      return {
        action: "attack",
        because: `no projectile skill, enemy ${pixels(distance)} ≤ ${BALANCED_ENGAGE_RANGE}px`,
      };
    }
    if (distance <= basicAttackRange) {
      return { action: "attack", because: `cornered at ${pixels(distance)}` };
    }
    // A cornered member skips the retreat and falls through to the shot, even closer than the
    // minimum distance.
    if (distance < RANGED_MIN_DISTANCE && !isCornered) {
      return { action: "retreat", because: `enemy ${pixels(distance)} < ${RANGED_MIN_DISTANCE}px` };
    }
    if (distance > RANGED_MAX_DISTANCE) {
      return follow(`enemy ${pixels(distance)} > ${RANGED_MAX_DISTANCE}px`);
    }
    return {
      action: "use-skill",
      skillId: projectileSkillId,
      because: isCornered
        ? `no room, enemy ${pixels(distance)}`
        : `enemy ${pixels(distance)} within ${RANGED_MIN_DISTANCE}–${RANGED_MAX_DISTANCE}px`,
      coolingDown: !isCooldownReady(`use-skill:${projectileSkillId}`),
    };
  },

  manual: () => follow("follow only"),
};

function follow(because: string): Conclusion {
  return { action: "follow", because };
}

function recharging(coolingDown: boolean): string {
  return coolingDown ? " (recharging)" : "";
}

function pixels(distance = 0): string {
  return `${Math.round(distance)}px`;
}

/**
 * Rounded for display only: an ally at 0.496 is healed, and the reason reads "ally hp 50% < 50%".
 */
function percent(fraction: number): string {
  return `${Math.round(fraction * 100)}%`;
}
