import type { Actor } from "@halvane/shared/model/actors";
import type { Enemy } from "@halvane/shared/model/enemies";
import { ownValue } from "@halvane/shared/model/own-value";
import { NumberField } from "../../form/number-field";
import { CheckList, toggled } from "../fields/check-list";
import { FormSection } from "../fields/form-section";
import { type RecordForm, useProject } from "../fields/record-form";
import { STAT_FIELDS } from "./stat-words";

type CombatantForm = RecordForm<Actor> | RecordForm<Enemy>;

/** What actors and enemies have in common: statistics, element rates and skills. */
export function CombatantSections(form: CombatantForm) {
  // Both kinds of records carry the fields that these sections write.
  const combatant = form as RecordForm<Pick<Enemy, "id" | "stats" | "elementRates" | "skillIds">>;
  return (
    <>
      <StatsFields {...combatant} />
      <ElementRatesSection {...combatant} />
      <SkillAssignment {...combatant} />
    </>
  );
}

function StatsFields({ entry, update, faults }: RecordForm<Pick<Enemy, "id" | "stats">>) {
  return (
    <FormSection title="Statistics">
      <div className="record-fields record-fields-small">
        {STAT_FIELDS.map(({ key, label, step }) => (
          <NumberField
            key={key}
            label={label}
            error={faults.get(`stats.${key}`)}
            asTyped
            min={0}
            step={step}
            value={entry.stats[key]}
            onChange={(value) =>
              update(
                `Change ${label}`,
                ({ stats }) => {
                  stats[key] = value;
                },
                `stats-${entry.id}-${key}`,
              )
            }
          />
        ))}
      </div>
    </FormSection>
  );
}

const NORMAL_RATE = 1;
const HIGHEST_RATE = 10;

function ElementRatesSection({ entry, update, faults }: RecordForm<Pick<Enemy, "elementRates">>) {
  const elements = useProject(({ database }) => database.elements);
  if (elements.length === 0) return null;
  return (
    <FormSection
      title="Element resistances"
      note="Damage multiplier per element. 1 is normal, above 1 is a weakness, below 1 a resistance, and 0 is immunity."
    >
      <div className="record-fields record-fields-small">
        {elements.map(({ id, key, name }) => (
          <NumberField
            key={id}
            label={name}
            error={faults.get(`elementRates.${key}`)}
            min={0}
            max={HIGHEST_RATE}
            step={0.05}
            value={ownValue(entry.elementRates, key) ?? NORMAL_RATE}
            onChange={(rate) =>
              update("Change element resistance", ({ elementRates }) => {
                if (rate === NORMAL_RATE) delete elementRates[key];
                else elementRates[key] = rate;
              })
            }
          />
        ))}
      </div>
    </FormSection>
  );
}

function SkillAssignment({ entry, update, faults }: RecordForm<Pick<Enemy, "skillIds">>) {
  const skills = useProject(({ database }) => database.skills);
  const fault = faults.get("skillIds");
  return (
    <FormSection title="Skills">
      <CheckList
        records={skills}
        checked={entry.skillIds}
        onToggle={(id, isChecked) =>
          update("Change assigned skills", (record) => {
            record.skillIds = toggled(record.skillIds, id, isChecked);
          })
        }
      />
      {fault && <small className="field-error">Choose at least one skill.</small>}
    </FormSection>
  );
}
