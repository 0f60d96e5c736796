import type { Actor } from "@halvane/shared/model/actors";
import { BehaviorRuleList } from "../behavior/behavior-rule-list";
import { partyRuleShape } from "../behavior/rule-shapes";
import { FormSection } from "../fields/form-section";
import { sectionOf } from "../fields/section-of";
import { PARTY_BEHAVIOR_DESCRIPTIONS } from "./party-behaviors";

const SHOWN = ["partyBehavior", "partyRules", "skillIds"] as const;

export const PartyRulesSection = sectionOf<Actor>(SHOWN, ({ entry, update, faults }) => {
  const { partyBehavior, partyRules, skillIds } = entry;
  return (
    <FormSection
      title="Party AI Rules"
      note="Rules drive this actor while it is not player-controlled. They are evaluated highest priority first each decision tick; the first rule whose condition holds and whose cooldown has elapsed wins."
    >
      {partyRules.length === 0 ? (
        <p className="panel-note">
          No rules — the built-in <em>{partyBehavior}</em> behavior selected by the Party behavior dropdown
          drives this actor: {PARTY_BEHAVIOR_DESCRIPTIONS[partyBehavior]}
        </p>
      ) : (
        <p className="panel-note">
          These rules replace the built-in <em>{partyBehavior}</em> behavior while this actor is not
          player-controlled; the dropdown applies again if every rule is removed.
        </p>
      )}
      <BehaviorRuleList
        rules={partyRules}
        shape={partyRuleShape}
        assignedSkillIds={skillIds}
        faults={faults}
        path="partyRules"
        onChange={(label, rules, groupKey) => update(label, { partyRules: rules }, groupKey)}
      />
    </FormSection>
  );
});
