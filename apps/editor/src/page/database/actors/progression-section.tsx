import type { Actor } from "@halvane/shared/model/actors";
import { ExperienceCurveSchema } from "@halvane/shared/model/stats";
import { useMemo } from "react";
import { NumberField } from "../../form/number-field";
import { boundsAt } from "../../form/schema-bounds";
import { GROWTH_STATS } from "../combatants/stat-labels";
import { FormSection } from "../fields/form-section";
import type { RecordForm } from "../fields/record-form";
import { LearnedSkillList } from "./learned-skill-list";
import { LevelCurve } from "./level-curve";
import { levelPreview } from "./level-preview";

const CURVE_FIELDS = [
  {
    key: "base",
    label: "Curve base",
    help: "EXP for the first level-up. Scales the whole curve.",
  },
  {
    key: "extra",
    label: "Flat extra",
    help: "EXP added per level. Raise to flatten the early game.",
  },
  {
    key: "accelerationA",
    label: "Acceleration A",
    help: "How fast the curve steepens.",
  },
  { key: "accelerationB", label: "Acceleration B", help: "Higher softens the climb." },
] as const;

export function ProgressionSection(form: RecordForm<Actor>) {
  const { entry, update, faults } = form;
  return (
    <FormSection title="Progression">
      <div className="record-fields record-fields-small">
        {CURVE_FIELDS.map(({ key, ...field }) => (
          <NumberField
            key={key}
            {...field}
            {...boundsAt(ExperienceCurveSchema, key)}
            error={faults.get(`experienceCurve.${key}`)}
            asTyped
            step={1}
            value={entry.experienceCurve[key]}
            onChange={(value) =>
              update("Change experience curve", {
                experienceCurve: { ...entry.experienceCurve, [key]: value },
              })
            }
          />
        ))}
      </div>
      <h4>Stat growth per level</h4>
      <div className="record-fields record-fields-small">
        {GROWTH_STATS.map(([key, label]) => (
          <NumberField
            key={key}
            label={label}
            error={faults.get(`statGrowth.${key}`)}
            asTyped
            min={0}
            step={0.5}
            value={entry.statGrowth[key] ?? 0}
            onChange={(growth) =>
              update("Change stat growth", (actor) => {
                const { [key]: _before, ...others } = actor.statGrowth;
                actor.statGrowth = growth === 0 ? others : { ...others, [key]: growth };
              })
            }
          />
        ))}
      </div>
      <h4>Preview</h4>
      <LevelTable actor={entry} />
      <h4>Skills learned by level</h4>
      <LearnedSkillList {...form} />
    </FormSection>
  );
}

function LevelTable({ actor }: { actor: Actor }) {
  const rows = useMemo(() => levelPreview(actor), [actor]);
  return (
    <div className="level-preview stack">
      <LevelCurve actor={actor} />
      <table>
        <thead>
          <tr>
            <th>Level</th>
            <th>Total EXP</th>
            <th>To next</th>
            {GROWTH_STATS.map(([key, label]) => (
              <th key={key}>{label}</th>
            ))}
          </tr>
        </thead>
        <tbody>
          {rows.map(({ level, totalExperience, toNext, stats }) => (
            <tr key={level}>
              <th scope="row">{level}</th>
              <td>{totalExperience.toLocaleString()}</td>
              <td>{toNext?.toLocaleString() ?? "—"}</td>
              {GROWTH_STATS.map(([key], index) => (
                <td key={key}>{stats[index]}</td>
              ))}
            </tr>
          ))}
        </tbody>
      </table>
    </div>
  );
}
