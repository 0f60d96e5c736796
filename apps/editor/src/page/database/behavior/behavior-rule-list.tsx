import { createId } from "@halvane/shared/model/record-ids";
import { counted } from "@halvane/shared/text/counted";
import { useMemo } from "react";
import { AddButton } from "../../form/add-button";
import { useProject } from "../fields/record-form";
import { RuleBlock } from "./rule-block";
import type { BehaviorRule, RuleShape } from "./rule-shapes";
import { repeatedIds } from "./rule-texts";

interface BehaviorRuleListProps<Rule extends BehaviorRule> {
  rules: readonly Rule[];
  shape: RuleShape<Rule>;
  /** The skills that the actor or enemy has. */
  assignedSkillIds: readonly string[];
  /** Called once for each edit, with the complete new list. */
  onChange: (label: string, rules: Rule[], groupKey?: string) => void;
  faults: ReadonlyMap<string, string>;
  /** The path of the rules in their record, as used in `faults`. */
  path: string;
}

/** Edits the AI rules of an actor or enemy. Rules with the same priority are checked in list order. */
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
        <AddButton disabled={isFull} onAdd={addRule}>
          Add rule
        </AddButton>
      </div>
      {rules.length === 0 && <p className="muted">No rules yet.</p>}
      {rules.map((rule, index) => (
        <RuleBlock
          // With the id as its key, a rule keeps its fields and focus when it moves. Rules with the same id also need
          // the index.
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
