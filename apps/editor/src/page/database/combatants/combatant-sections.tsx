import type { Actor } from "@halvane/shared/model/actors";
import type { Enemy } from "@halvane/shared/model/enemies";
import { ownValue } from "@halvane/shared/model/own-value";
import { StatsSchema } from "@halvane/shared/model/stats";
import { useCallback } from "react";
import { NumberField } from "../../form/number-field";
import { boundsAt } from "../../form/schema-bounds";
import { CheckList, toggled } from "../fields/check-list";
import { FormSection } from "../fields/form-section";
import { type RecordForm, useProject } from "../fields/record-form";
import { sectionOf } from "../fields/section-of";
import { STAT_FIELDS } from "./stat-labels";

type CombatantForm = RecordForm<Actor> | RecordForm<Enemy>;

/** The sections that actors and enemies share: statistics, element resistances and skills. */
export function CombatantSections(form: CombatantForm) {
  // Actors and enemies both have the fields that these sections edit.
  const combatant = form as RecordForm<Pick<Enemy, "id" | "stats" | "elementRates" | "skillIds">>;
  return (
    <>
      <StatsFields {...combatant} />
      <ElementRatesSection {...combatant} />
      <SkillAssignment {...combatant} />
    </>
  );
}

const StatsFields = sectionOf<Pick<Enemy, "id" | "stats">>(["stats"], ({ entry, update, faults }) => {
  return (
    <FormSection title="Statistics">
      <div className="record-fields record-fields-small">
        {STAT_FIELDS.map(({ key, label, step, help }) => (
          <NumberField
            key={key}
            label={label}
            help={help}
            error={faults.get(`stats.${key}`)}
            asTyped
            min={0}
            whole={boundsAt(StatsSchema, key).whole}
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
});

const NORMAL_RATE = 1;
const HIGHEST_RATE = 10;

const ElementRatesSection = sectionOf<Pick<Enemy, "elementRates">>(
  ["elementRates"],
  ({ entry, update, faults }) => {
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
  },
);

const SkillAssignment = sectionOf<Pick<Enemy, "skillIds">>(["skillIds"], ({ entry, update, faults }) => {
  const skills = useProject(({ database }) => database.skills);
  const assign = useCallback(
    (id: string, isChecked: boolean) =>
      update("Change assigned skills", (record) => {
        record.skillIds = toggled(record.skillIds, id, isChecked);
      }),
    [update],
  );
  return (
    <FormSection title="Skills">
      {skills.length === 0 && <p className="muted">This project has no skills yet. Make one under Skills.</p>}
      <CheckList records={skills} checked={entry.skillIds} onToggle={assign} />
      {faults.has("skillIds") && <small className="field-error">Choose at least one skill.</small>}
    </FormSection>
  );
});
