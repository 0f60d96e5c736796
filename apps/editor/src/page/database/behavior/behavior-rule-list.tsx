import { createId } from "@halvane/shared/model/record-ids";
import { counted } from "@halvane/shared/text/counted";
import { useMemo } from "react";
import { Button } from "../../form/button";
import { useProject } from "../fields/record-form";
import { RuleBlock } from "./rule-block";
import type { BehaviorRule, RuleShape } from "./rule-shapes";
import { repeatedIds } from "./rule-texts";

interface BehaviorRuleListProps<Rule extends BehaviorRule> {
  rules: readonly Rule[];
  shape: RuleShape<Rule>;
  /** The skills that the actor or enemy has. */
  assignedSkillIds: readonly string[];
  /** Called once an edit, with the whole new list. */
  onChange: (label: string, rules: Rule[], groupKey?: string) => void;
  faults: ReadonlyMap<string, string>;
  /** Where the rules lie in their record, as its faults name it. */
  path: string;
}

/** The rules by which a fighter acts on its own, in the order that settles equal priorities. */
export function BehaviorRuleList<Rule extends BehaviorRule>({
  rules,
  shape,
  assignedSkillIds,
  onChange,
  faults,
  path,
}: BehaviorRuleListProps<Rule>) {
  const skills = useProject(({ database }) => database.skills);
  const repeated = useMemo(() => repeatedIds(rules), [rules]);
  const { noun, maxRules } = shape;
  const isFull = maxRules !== undefined && rules.length >= maxRules;

  const addRule = () => onChange(`Add ${noun}`, [...rules, shape.createRule(createId("rule"))]);
  const duplicateRule = (index: number) =>
    onChange(`Duplicate ${noun}`, rules.toSpliced(index + 1, 0, { ...rules[index]!, id: createId("rule") }));
  const deleteRule = (index: number) => onChange(`Delete ${noun}`, rules.toSpliced(index, 1));
  const moveRule = (index: number, offset: -1 | 1) => {
    const moved = rules.with(index, rules[index + offset]!).with(index + offset, rules[index]!);
    onChange(`Move ${noun}`, moved);
  };
  function patchRule(index: number, change: Partial<BehaviorRule>, label: string, groupKey?: string) {
    const rule = { ...rules[index]!, ...change };
    if (rule.skillId === undefined) delete rule.skillId;
    onChange(label, rules.with(index, rule), groupKey);
  }

  return (
    <div className="stack">
      <div className="row">
        <span className="muted">
          {maxRules === undefined ? counted(rules.length, "rule") : `${rules.length} / ${maxRules} rules`}
        </span>
        <span className="spacer" />
        <Button small data-once disabled={isFull} onClick={addRule}>
          Add rule
        </Button>
      </div>
      {rules.length === 0 && <p className="muted">No rules yet.</p>}
      {rules.map((rule, index) => (
        <RuleBlock
          // Ids may repeat, and a rule keeps its fields while it is moved.
          key={repeated.has(rule.id) ? `${rule.id} ${index}` : rule.id}
          rule={rule}
          position={index}
          count={rules.length}
          isFull={isFull}
          shape={shape}
          skills={skills}
          assignedSkillIds={assignedSkillIds}
          repeatedIds={repeated}
          faultOf={(field) => faults.get(`${path}.${index}.${field}`)}
          onPatch={(change, label, groupKey) => patchRule(index, change, label, groupKey)}
          onMove={(offset) => moveRule(index, offset)}
          onDuplicate={() => duplicateRule(index)}
          onDelete={() => deleteRule(index)}
        />
      ))}
    </div>
  );
}
