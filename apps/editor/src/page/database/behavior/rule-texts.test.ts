import { expect, it } from "vitest";
import { enemyRuleShape, partyRuleShape } from "./rule-shapes";
import { formatCooldown, repeatedIds, ruleErrors, summarize } from "./rule-texts";

const party = partyRuleShape.createRule("rule-a");
const enemy = enemyRuleShape.createRule("rule-b");
const SKILLS = [{ id: "bolt", name: "Bolt" }];

it.each([
  [party, "Always: attack (cooldown 1.5s)"],
  [
    { ...party, condition: "self-hp-below", threshold: 0.3, action: "use-skill", cooldownMs: 0 },
    "When own HP is below 30%: use skill (none chosen) (no cooldown)",
  ],
  [
    { ...party, condition: "self-hp-below", threshold: 96, action: "use-skill", skillId: "bolt" },
    "When own HP is below 9600%: use skill Bolt (cooldown 1.5s)",
  ],
  [{ ...party, action: "use-skill", skillId: "gone" }, "Always: use skill gone (cooldown 1.5s)"],
] as [typeof party, string][])("summarizes a party rule: %#", (rule, sentence) => {
  expect(summarize(rule, partyRuleShape, SKILLS)).toBe(sentence);
});

it("summarizes an enemy rule, and formats cooldowns", () => {
  expect(summarize(enemy, enemyRuleShape, SKILLS)).toBe("Always: approach the target (no cooldown)");
  expect([1500, 1234, 60_000, 5].map(formatCooldown)).toEqual(["1.5s", "1.23s", "60s", "0.01s"]);
});

it("reports errors in a rule", () => {
  const errorsOf = (change: Partial<typeof enemy>) =>
    ruleErrors({ ...enemy, ...change }, enemyRuleShape, new Set());
  const distance = "Required: a distance of 0 or more pixels.";
  const share = "Required: a percentage between 0 and 100.";
  expect(errorsOf({ condition: "target-near", threshold: -5 })).toEqual([distance]);
  expect(errorsOf({ condition: "hp-low", threshold: 1.5 })).toEqual([share]);
  expect(errorsOf({ condition: "hp-low", threshold: 1 })).toEqual([]);
  expect(errorsOf({ threshold: -5, action: "use-skill" })).toEqual(["Choose a skill for this rule."]);
  const repeated = repeatedIds([enemy, party, { id: "rule-b" }]);
  expect(ruleErrors(enemy, enemyRuleShape, repeated)).toEqual(['Rule id "rule-b" is used more than once.']);
  expect(ruleErrors(party, partyRuleShape, repeated)).toEqual([]);
});
