import type { PartyBehaviorRule } from "@halvane/shared/model/actors";
import type { EnemyBehaviorRule } from "@halvane/shared/model/enemies";

export type BehaviorRule = PartyBehaviorRule | EnemyBehaviorRule;

interface ConditionOption<Value> {
  value: Value;
  label: string;
  /** A share is stored as a fraction and shown in percent. */
  thresholdUnit?: "px" | "%";
  summarize: (threshold: number) => string;
}

interface ActionOption<Value> {
  value: Value;
  label: string;
  needsSkill?: boolean;
  help?: string;
  summarize: (skillName: string | undefined) => string;
}

/** What the rules of one kind of fighter can say. */
export interface RuleShape<Rule extends BehaviorRule> {
  /** The kind of rule in the names of undo steps. */
  noun: string;
  maxRules?: number;
  /** Rules can use skills that their owner doesn't have. */
  usesAnySkill?: boolean;
  conditions: readonly ConditionOption<Rule["condition"]>[];
  actions: readonly ActionOption<Rule["action"]>[];
  createRule: (id: string) => Rule;
}

/** A fraction as a whole percentage. */
export const formatPercent = (fraction: number) => `${Math.round(fraction * 100)}%`;

const useSkill = (skillName: string | undefined) => `use skill ${skillName ?? "(none chosen)"}`;

const always = { value: "always", label: "Always", summarize: () => "Always" } as const;

const NEW_RULE = { enabled: true, priority: 0, condition: "always", threshold: 0 } as const;

export const partyRuleShape: RuleShape<PartyBehaviorRule> = {
  noun: "party rule",
  maxRules: 16,
  usesAnySkill: true,
  conditions: [
    always,
    {
      value: "enemy-near",
      label: "An enemy is near",
      thresholdUnit: "px",
      summarize: (threshold) => `When an enemy is within ${threshold}px`,
    },
    {
      value: "enemy-far",
      label: "Enemies are far away",
      thresholdUnit: "px",
      summarize: (threshold) => `When no enemy is within ${threshold}px`,
    },
    {
      value: "ally-hp-below",
      label: "An ally's HP is low",
      thresholdUnit: "%",
      summarize: (threshold) => `When an ally's HP is below ${formatPercent(threshold)}`,
    },
    {
      value: "self-hp-below",
      label: "Own HP is low",
      thresholdUnit: "%",
      summarize: (threshold) => `When own HP is below ${formatPercent(threshold)}`,
    },
    {
      value: "mp-above",
      label: "Own MP is high",
      thresholdUnit: "%",
      summarize: (threshold) => `When own MP is above ${formatPercent(threshold)}`,
    },
  ],
  actions: [
    { value: "attack", label: "Attack", summarize: () => "attack" },
    { value: "use-skill", label: "Use a skill", needsSkill: true, summarize: useSkill },
    {
      value: "guard",
      label: "Guard",
      help: "Stays with the player; blows hurt as always.",
      summarize: () => "guard",
    },
    { value: "follow", label: "Follow the leader", summarize: () => "follow the leader" },
    { value: "retreat", label: "Retreat", summarize: () => "retreat" },
  ],
  createRule: (id) => ({ id, ...NEW_RULE, action: "attack", cooldownMs: 1500 }),
};

export const enemyRuleShape: RuleShape<EnemyBehaviorRule> = {
  noun: "enemy rule",
  conditions: [
    always,
    {
      value: "target-near",
      label: "The target is near",
      thresholdUnit: "px",
      summarize: (threshold) => `When the target is within ${threshold}px`,
    },
    {
      value: "target-far",
      label: "The target is far",
      thresholdUnit: "px",
      summarize: (threshold) => `When the target is beyond ${threshold}px`,
    },
    {
      value: "hp-low",
      label: "Own HP is low",
      thresholdUnit: "%",
      summarize: (threshold) => `When own HP is below ${formatPercent(threshold)}`,
    },
    {
      value: "cooldown-ready",
      label: "Skill cooldown is ready",
      summarize: () => "When the skill cooldown is ready",
    },
  ],
  actions: [
    { value: "approach", label: "Approach the target", summarize: () => "approach the target" },
    { value: "retreat", label: "Retreat from the target", summarize: () => "retreat from the target" },
    { value: "use-skill", label: "Use a skill", needsSkill: true, summarize: useSkill },
    { value: "guard", label: "Guard", summarize: () => "guard" },
    { value: "wait", label: "Wait", summarize: () => "wait" },
  ],
  createRule: (id) => ({ id, ...NEW_RULE, action: "approach", cooldownMs: 0 }),
};
