import type { Actor } from "@halvane/shared/model/actors";
import { maximumLevel, skillsAtLevel } from "@halvane/shared/rules/levels";
import { useRef } from "react";
import { AddButton } from "../../form/add-button";
import { Button } from "../../form/button";
import { NumberField } from "../../form/number-field";
import { RecordField } from "../../form/record-field";
import { useProject } from "../fields/record-form";
import { sectionOf } from "../fields/section-of";

const NEW_ROW_LEVEL = 5;

const SHOWN = ["learnedSkills", "skillIds", "startingLevel", "maximumLevel"] as const;

export const LearnedSkillList = sectionOf<Actor>(SHOWN, ({ entry, update, faults }) => {
  const skills = useProject(({ database }) => database.skills);
  const { learnedSkills, skillIds } = entry;
  const knownAtStart = new Set(skillsAtLevel(entry, entry.startingLevel));
  const cap = maximumLevel(entry);
  const list = useRef<HTMLDivElement>(null);
  const newRow = learnedSkills.filter(({ level }) => level <= NEW_ROW_LEVEL).length;
  const known = skillsAtLevel(entry, cap).map((id) => skills.find((skill) => skill.id === id)?.name ?? id);

  function addRow() {
    const taken = new Set([...skillIds, ...learnedSkills.map(({ skillId }) => skillId)]);
    const skill = skills.find(({ id }) => !taken.has(id)) ?? skills[0]!;
    update("Add learned skill", (actor) => {
      actor.learnedSkills.push({ level: NEW_ROW_LEVEL, skillId: skill.id });
      actor.learnedSkills.sort((a, b) => a.level - b.level);
    });
  }

  return (
    <div ref={list} className="stack">
      {learnedSkills.length === 0 && (
        <p className="panel-note">
          This actor knows its assigned skills from the start and learns nothing new. Add a row to gate a
          skill behind a level.
        </p>
      )}
      {learnedSkills.map(({ level, skillId }, index) => (
        // biome-ignore lint/a11y/useSemanticElements: a fieldset would add a border
        <div key={index} role="group" aria-label={`Learned skill ${index + 1}`} className="row learned-skill">
          <NumberField
            label="Level"
            error={faults.get(`learnedSkills.${index}.level`)}
            asTyped
            min={1}
            max={cap}
            whole
            value={level}
            onChange={(next) =>
              update("Change learned skill level", (actor) => {
                actor.learnedSkills[index]!.level = next;
              })
            }
          />
          <RecordField
            label="Skill"
            value={skillId}
            records={skills}
            onChoose={(id) =>
              update("Change learned skill", (actor) => {
                actor.learnedSkills[index]!.skillId = id;
              })
            }
          />
          {knownAtStart.has(skillId) && <small className="muted">Known from the start</small>}
          <Button
            small
            data-once
            onClick={() => update("Remove learned skill", (actor) => actor.learnedSkills.splice(index, 1))}
          >
            Remove
          </Button>
        </div>
      ))}
      <div className="row">
        <AddButton
          disabled={skills.length === 0}
          onAdd={addRow}
          findEntry={() => list.current?.children[newRow]}
        >
          Add learned skill
        </AddButton>
      </div>
      <p className="panel-note">
        Known at level {cap}: {known.join(", ") || "none"}.
      </p>
    </div>
  );
});
