/*
 * Pins down how a party member picks an action, first from authored rules and then from the
 * built-in behaviors. A shared context describes a calm battle with no enemy, full health and all
 * cooldowns ready, and each case overrides just the fields it's about. The cases cluster at the
 * exact limits, where a change from "≤" to "<" would show. The expected reason texts are part of
 * the contract, so rewording one in the code breaks a case here.
 */
import { describe, expect, it } from "vitest";
import type { Actor, PartyBehaviorRule } from "../model/actors";
import {
  conditionHolds,
  cooldownKeyFor,
  defaultBehaviorDecision,
  evaluatePartyRules,
  type PartyAiContext,
} from "./party-behavior";

const context = (fields: Partial<PartyAiContext> = {}): PartyAiContext => ({
  selfHpFraction: 1,
  selfMpFraction: 0.5,
  lowestAllyHpFraction: 1,
  basicAttackRange: 40,
  healSkillId: "heal",
  supportSkillId: "cheer",
  projectileSkillId: "arrow",
  isCooldownReady: () => true,
  ...fields,
});
/**
 * Spread into a situation, this replaces the default check, so just the named buckets are on
 * cooldown. The names have to match the keys the code asks for: a rule's id, or "use-skill:" and
 * the skill's id.
 */
const recharging = (...buckets: string[]) => ({
  isCooldownReady: (bucket: string) => !buckets.includes(bucket),
});
const rule = (id: string, fields: Partial<PartyBehaviorRule> = {}): PartyBehaviorRule => ({
  id,
  enabled: true,
  priority: 0,
  condition: "always",
  threshold: 0,
  action: "attack",
  cooldownMs: 1500,
  ...fields,
});

describe("authored rules", () => {
  // The threshold 80.4 and the distance 79.6 both round to 80. The rule holds because the
  // unrounded values are compared, while its reason reads "80px ≤ 80px".
  const urgent = rule("urgent", { priority: 9, condition: "enemy-near", threshold: 80.4, action: "guard" });
  const usual = rule("usual", { priority: 1, action: "use-skill", skillId: "arrow" });

  it.each<[string, PartyBehaviorRule[], Partial<PartyAiContext>, object]>([
    ["apply by priority", [usual, urgent], { nearestEnemyDistance: 79.6 }, { ruleId: "urgent" }],
    [
      "apply in the author's order if their priority is equal",
      [rule("first"), rule("second")],
      {},
      { ruleId: "first" },
    ],
    [
      "are skipped during their cooldown",
      [urgent, usual],
      { nearestEnemyDistance: 10, ...recharging("urgent") },
      {
        ruleId: "usual",
        skillId: "arrow",
        coolingDown: false,
        reason: "rule 'usual': always → use-skill (arrow)",
      },
    ],
    [
      "apply by priority if all are on cooldown",
      [usual, urgent],
      { nearestEnemyDistance: 79.6, ...recharging("urgent", "usual") },
      { coolingDown: true, reason: "rule 'urgent': enemy-near 80px ≤ 80px → guard (recharging)" },
    ],
    [
      "let a member follow the leader if none applies",
      [urgent, rule("off", { enabled: false })],
      {},
      { ruleId: null, action: "follow", coolingDown: false, reason: "no rule matched → follow" },
    ],
  ])("%s", (_, rules, situation, decision) => {
    // Compares only the fields a case lists, so the other fields of the decision may hold
    // anything.
    expect(evaluatePartyRules(rules, context(situation))).toMatchObject(decision);
  });

  // A missing enemy is not a far enemy. The HP and MP conditions are strict, so a threshold of 0
  // can't be met by a value of 0.
  it.each([
    ["enemy-far", 50, { nearestEnemyDistance: 51 }, true],
    ["enemy-far", 50, {}, false],
    ["ally-hp-below", 0, { lowestAllyHpFraction: 0 }, false],
    ["self-hp-below", 0.3, { selfHpFraction: 0.29 }, true],
    ["mp-above", 0, { selfMpFraction: 0 }, false],
  ] as const)("%s %d with %o: %s", (condition, threshold, situation, holds) => {
    expect(conditionHolds({ condition, threshold }, context(situation))).toBe(holds);
  });
});

// Each behavior is tried on both sides of its limits. For example, 220 pixels still counts as in
// range for "balanced", but 220.1 doesn't. An ally at exactly half health isn't healed yet.
it.each<[Actor["partyBehavior"], Partial<PartyAiContext>, string]>([
  ["aggressive", {}, "no enemy → follow"],
  ["aggressive", { nearestEnemyDistance: 900 }, "enemy 900px sighted → attack"],
  ["balanced", { nearestEnemyDistance: 220 }, "enemy 220px ≤ 220px → attack"],
  ["balanced", { nearestEnemyDistance: 220.1 }, "no enemy within 220px → follow"],
  ["defensive", { nearestEnemyDistance: 40 }, "enemy adjacent 40px → attack"],
  ["defensive", { nearestEnemyDistance: 150 }, "enemy 150px ≤ 150px → guard"],
  ["defensive", {}, "no enemy within 150px → follow"],
  ["healer", { lowestAllyHpFraction: 0.5 }, "allies above 50% hp → follow"],
  ["healer", { lowestAllyHpFraction: 0.49 }, "ally hp 49% < 50% → use-skill (heal)"],
  ["healer", { lowestAllyHpFraction: 0, ...recharging("use-skill:heal") }, "heal recharging → follow"],
  ["support", { nearestEnemyDistance: 220 }, "enemy 220px ≤ 220px → use-skill (cheer)"],
  [
    "support",
    { nearestEnemyDistance: 9, ...recharging("use-skill:cheer") },
    "support skill recharging → follow",
  ],
  ["ranged", { nearestEnemyDistance: 40 }, "cornered at 40px → attack"],
  ["ranged", { nearestEnemyDistance: 149 }, "enemy 149px < 150px → retreat"],
  ["ranged", { nearestEnemyDistance: 149, isCornered: true }, "no room, enemy 149px → use-skill (arrow)"],
  ["ranged", { nearestEnemyDistance: 150 }, "enemy 150px within 150–260px → use-skill (arrow)"],
  [
    "ranged",
    { nearestEnemyDistance: 260, ...recharging("use-skill:arrow") },
    "enemy 260px within 150–260px → use-skill (arrow) (recharging)",
  ],
  ["ranged", { nearestEnemyDistance: 261 }, "enemy 261px > 260px → follow"],
  ["manual", { nearestEnemyDistance: 1 }, "follow only"],
])("built-in behavior %s with %o: %s", (behavior, situation, reason) => {
  const decision = defaultBehaviorDecision(behavior, context(situation));
  expect(decision.reason).toBe(`behavior '${behavior}': ${reason}`);
  // Only the suffix in parentheses marks a chosen action as cooling down. "heal recharging →
  // follow" lacks it, because there the decision is to follow, and following is not on cooldown.
  expect(decision.coolingDown).toBe(reason.endsWith("(recharging)"));
});

it("an archer without arrows uses melee attacks", () => {
  // Takes the key out instead of setting it to undefined, as in a context built for a member who
  // has no such skill. At 200 pixels an archer with arrows would shoot.
  const { projectileSkillId: _, ...unarmed } = context({ nearestEnemyDistance: 200 });
  expect(defaultBehaviorDecision("ranged", unarmed)).toMatchObject({
    action: "attack",
    reason: "behavior 'ranged': no projectile skill, enemy 200px ≤ 220px → attack",
  });
});

it("actions have a cooldown for their rule, or else for the action itself", () => {
  const decision = { action: "use-skill", coolingDown: false, reason: "" } as const;
  // One key for each step of the fallback: the rule's id wins even if there is a skill, then
  // action and skill together, then the action alone.
  const keys = [
    { ...decision, ruleId: "rule-a", skillId: "heal" },
    { ...decision, ruleId: null, skillId: "heal" },
    { ...decision, ruleId: null, action: "guard" as const },
  ].map(cooldownKeyFor);
  expect(keys).toEqual(["rule-a", "use-skill:heal", "guard"]);
});
