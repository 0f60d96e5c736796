import type { BehaviorRule, RuleShape } from "./rule-shapes";

interface NamedSkill {
  id: string;
  name: string;
}

/** The name of a rule's skill, or its id if the project has no such skill. */
export function skillName(skills: readonly NamedSkill[], skillId: string | undefined): string | undefined {
  return skills.find(({ id }) => id === skillId)?.name ?? skillId;
}

/** Formats milliseconds as seconds, such as "1.5s". */
export const formatCooldown = (ms: number) => `${Math.round(ms / 10) / 100}s`;

/** Summarizes a rule in a sentence, such as "When own HP is below 30%: guard (cooldown 1.5s)". */
export function summarize<Rule extends BehaviorRule>(
  rule: Rule,
  { conditions, actions }: RuleShape<Rule>,
  skills: readonly NamedSkill[],
): string {
  const condition = conditions.find(({ value }) => value === rule.condition);
  const action = actions.find(({ value }) => value === rule.action);
  const when = condition?.summarize(rule.threshold) ?? rule.condition;
  const what = action?.summarize(skillName(skills, rule.skillId)) ?? rule.action;
  const cooldown = rule.cooldownMs > 0 ? `cooldown ${formatCooldown(rule.cooldownMs)}` : "no cooldown";
  return `${when}: ${what} (${cooldown})`;
}

export function thresholdError(
  unit: "px" | "%" | undefined,
  { threshold }: Pick<BehaviorRule, "threshold">,
): string | undefined {
  const isNumber = Number.isFinite(threshold) && threshold >= 0;
  if (unit === "px" && !isNumber) return "Required: a distance of 0 or more pixels.";
  if (unit === "%" && !(isNumber && threshold <= 1)) return "Required: a percentage between 0 and 100.";
}

/** Errors in a rule that its schema doesn't find. */
export function ruleErrors<Rule extends BehaviorRule>(
  rule: Rule,
  { conditions, actions }: RuleShape<Rule>,
  repeatedIds: ReadonlySet<string>,
): string[] {
  const unit = conditions.find(({ value }) => value === rule.condition)?.thresholdUnit;
  const needsSkill = actions.find(({ value }) => value === rule.action)?.needsSkill;
  return [
    repeatedIds.has(rule.id) && `Rule id "${rule.id}" is used more than once.`,
    thresholdError(unit, rule),
    needsSkill && !rule.skillId && "Choose a skill for this rule.",
  ].filter((message) => typeof message === "string");
}

export function repeatedIds(rules: readonly { id: string }[]): ReadonlySet<string> {
  const seen = new Set<string>();
  const repeated = new Set<string>();
  for (const { id } of rules) (seen.has(id) ? repeated : seen).add(id);
  return repeated;
}
