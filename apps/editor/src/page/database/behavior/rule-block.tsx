import type { Skill } from "@halvane/shared/model/skills";
import { GlyphButton, RemoveButton } from "../../form/button";
import { ChoiceField } from "../../form/choice-field";
import { Checkbox } from "../../form/controls";
import { MoveButtons } from "../../form/move-buttons";
import { NumberField } from "../../form/number-field";
import type { BehaviorRule, RuleShape } from "./rule-shapes";
import { RuleSkillField } from "./rule-skill-field";
import { ruleErrors, summarize } from "./rule-texts";

interface RuleBlockProps<Rule extends BehaviorRule> {
  rule: Rule;
  position: number;
  /** The number of rules in the list. */
  count: number;
  /** Whether the list has reached its maximum number of rules. */
  isFull: boolean;
  shape: RuleShape<Rule>;
  skills: readonly Skill[];
  assignedSkillIds: readonly string[];
  repeatedIds: ReadonlySet<string>;
  faultOf: (field: keyof BehaviorRule) => string | undefined;
  onPatch: (change: Partial<BehaviorRule>, label: string, groupKey?: string) => void;
  onMove: (offset: -1 | 1) => void;
  onDuplicate: () => void;
  onDelete: () => void;
}

export function RuleBlock<Rule extends BehaviorRule>(props: RuleBlockProps<Rule>) {
  const { rule, position, shape, skills, faultOf, onPatch } = props;
  const { noun } = shape;
  const unit = shape.conditions.find(({ value }) => value === rule.condition)?.thresholdUnit;
  const needsSkill = shape.actions.find(({ value }) => value === rule.action)?.needsSkill;
  const errors = ruleErrors(rule, shape, props.repeatedIds);
  const edit = (change: Partial<BehaviorRule>, field?: string) =>
    onPatch(change, `Edit ${noun}`, field && `${noun}-${rule.id}-${field}`);

  return (
    <fieldset className={`card ${rule.enabled ? "" : "rule-disabled"}`} aria-label={`Rule ${position + 1}`}>
      <header className="row">
        <span className="badge">{position + 1}</span>
        <Checkbox
          label="Enabled"
          checked={rule.enabled}
          onChange={(enabled) => onPatch({ enabled }, `Toggle ${noun}`)}
        />
        <span className="rule-summary">{summarize(rule, shape, skills)}</span>
        <span className="spacer" />
        <MoveButtons name="rule" place={position} count={props.count} onMove={props.onMove} />
        <GlyphButton
          label="Duplicate rule"
          glyph="⧉"
          data-once
          disabled={props.isFull}
          onClick={props.onDuplicate}
        />
        <RemoveButton label="Delete rule" onClick={props.onDelete} />
      </header>
      <div className="record-fields record-fields-small">
        <ChoiceField
          label="Condition"
          value={rule.condition}
          choices={shape.conditions.map(({ value, label }) => [value, label] as const)}
          onChoose={(condition) => edit({ condition })}
        />
        {unit && (
          <NumberField
            key={unit}
            label={`Threshold (${unit})`}
            asTyped
            min={0}
            max={unit === "%" ? 100 : undefined}
            step={unit === "%" ? 5 : 1}
            value={unit === "%" ? Math.round(rule.threshold * 100) : rule.threshold}
            onChange={(typed) => edit({ threshold: unit === "%" ? typed / 100 : typed }, "threshold")}
          />
        )}
        <ChoiceField
          label="Action"
          value={rule.action}
          choices={shape.actions.map(({ value, label, help }) => [value, label, help] as const)}
          onChoose={(action) => edit({ action })}
        />
        {needsSkill && (
          <RuleSkillField
            skillId={rule.skillId}
            skills={skills}
            assignedSkillIds={props.assignedSkillIds}
            usesAnySkill={shape.usesAnySkill}
            onChoose={(skillId) => edit({ skillId })}
          />
        )}
        <NumberField
          label="Priority (higher wins)"
          error={faultOf("priority")}
          asTyped
          min={0}
          max={999}
          whole
          value={rule.priority}
          onChange={(priority) => edit({ priority }, "priority")}
        />
        <NumberField
          label="Cooldown (ms)"
          error={faultOf("cooldownMs")}
          asTyped
          min={0}
          max={60_000}
          whole
          step={100}
          value={rule.cooldownMs}
          onChange={(cooldownMs) => edit({ cooldownMs }, "cooldown")}
        />
      </div>
      {errors.length > 0 && (
        <ul className="rule-errors">
          {errors.map((message) => (
            <li key={message}>{message}</li>
          ))}
        </ul>
      )}
    </fieldset>
  );
}
