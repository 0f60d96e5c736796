import { type Enemy, EnemySchema } from "@halvane/shared/model/enemies";
import { BehaviorRuleList } from "../behavior/behavior-rule-list";
import { enemyRuleShape } from "../behavior/rule-shapes";
import { CombatantSections } from "../combatants/combatant-sections";
import { fieldsOf } from "../fields/field-rows";
import { FormSection } from "../fields/form-section";
import { RecordFields } from "../fields/record-fields";
import { type RecordForm, useProject } from "../fields/record-form";
import { sectionOf } from "../fields/section-of";

const { animationSet, asset, color, number, flag, sprite } = fieldsOf(EnemySchema);

const UNUSED = "The game doesn't use this.";

const SETUP = [
  sprite("Enemy sprite", "Assign enemy sprite"),
  animationSet("Change enemy animation set"),
  asset("shadowAssetId", "Shadow", "Assign enemy shadow", "shadow", '"None" uses the default.'),
  color("color", "Display color", "Change enemy color", "Editor only."),
  number("level", "Level", "Change enemy level", { help: UNUSED }),
  number("detectionRange", "Detection range", "Change detection range", { help: UNUSED }),
  number("experienceReward", "Experience reward", "Change enemy rewards"),
  number("currencyReward", "Currency reward", "Change enemy rewards"),
  flag(
    "boss",
    "Boss",
    "Toggle boss",
    'Quick hits interrupt even a boss, unless its skills have "Super armor".',
  ),
];

export function EnemyForm(form: RecordForm<Enemy>) {
  return (
    <>
      <FormSection title="Enemy setup">
        <RecordFields rows={SETUP} {...form} />
      </FormSection>
      <CombatantSections {...form} />
      <SkillsInBattle {...form} />
      <BehaviorSection {...form} />
    </>
  );
}

/**
 * Shows which skill the enemy uses first. Enemies use skills in the order in which they were ticked, but the list
 * above is in a different order.
 */
const SkillsInBattle = sectionOf<Enemy>(["skillIds", "boss"], ({ entry: { skillIds, boss } }) => {
  const skills = useProject(({ database }) => database.skills);
  const [first, second] = skillIds.map((skillId) => skills.find(({ id }) => id === skillId)?.name);
  if (!first || !second) return null;
  return (
    <p className="panel-note">
      {boss
        ? `Uses ${first}, then ${second} from half health.`
        : `Uses ${first}. Untick it to use ${second}.`}
    </p>
  );
});

const BehaviorSection = sectionOf<Enemy>(["behavior", "skillIds"], ({ entry, update, faults }) => (
  <FormSection
    title="Rule-based behavior"
    note={`Evaluated highest priority first each decision tick; the first rule whose condition holds and whose cooldown has elapsed wins. The game doesn't use these rules.`}
  >
    <BehaviorRuleList
      rules={entry.behavior}
      shape={enemyRuleShape}
      assignedSkillIds={entry.skillIds}
      faults={faults}
      path="behavior"
      onChange={(label, behavior, groupKey) => update(label, { behavior }, groupKey)}
    />
  </FormSection>
));
