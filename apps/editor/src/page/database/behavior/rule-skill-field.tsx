import type { Skill } from "@halvane/shared/model/skills";
import { Select } from "../../form/controls";
import { withDistinctNames } from "../../form/distinct-names";
import { Field } from "../../form/field";

interface RuleSkillFieldProps {
  skillId: string | undefined;
  skills: readonly Skill[];
  assignedSkillIds: readonly string[];
  usesAnySkill?: boolean | undefined;
  onChoose: (skillId: string | undefined) => void;
}

/** Chooses the skill of a rule; the skills assigned to the actor or enemy are listed first. */
export function RuleSkillField(props: RuleSkillFieldProps) {
  const { skillId, skills, assignedSkillIds, usesAnySkill, onChoose } = props;
  const named = withDistinctNames(skills);
  const isAssigned = ({ id }: { id: string }) => assignedSkillIds.includes(id);
  const chosen = skills.find(({ id }) => id === skillId);
  const warning = chosen && !usesAnySkill && !isAssigned(chosen) && (
    <span className="rule-warning">
      This skill is not assigned to the entry's skill list; the rule may never fire.
    </span>
  );
  return (
    <Field label="Skill" help={warning}>
      <Select value={skillId ?? ""} onChange={({ target }) => onChoose(target.value || undefined)}>
        <option value="">Select a skill…</option>
        <SkillGroup label="Assigned to this entry" skills={named.filter(isAssigned)} />
        <SkillGroup label="Other skills" skills={named.filter((skill) => !isAssigned(skill))} />
        {skillId && !chosen && <option value={skillId}>{skillId}</option>}
      </Select>
    </Field>
  );
}

function SkillGroup({ label, skills }: { label: string; skills: readonly Pick<Skill, "id" | "name">[] }) {
  return (
    <optgroup label={label}>
      {skills.map(({ id, name }) => (
        <option key={id} value={id}>
          {name}
        </option>
      ))}
    </optgroup>
  );
}
