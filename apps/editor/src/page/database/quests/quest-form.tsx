import { type Quest, QuestSchema } from "@halvane/shared/model/quests";
import { newObjective } from "@halvane/shared/rules/new-database-records";
import { AddButton } from "../../form/add-button";
import { fieldsOf } from "../fields/field-rows";
import { FormSection } from "../fields/form-section";
import { RecordFields } from "../fields/record-fields";
import type { RecordForm } from "../fields/record-form";
import { ObjectiveRow } from "./objective-row";

const { flag, number, text } = fieldsOf(QuestSchema);

const RULES = [
  text("category", "Category", "Change quest category"),
  number("rewardExperience", "Experience reward", "Change quest rewards"),
  number("rewardCurrency", "Currency reward", "Change quest rewards"),
  flag("repeatable", "Repeatable", "Toggle repeatable quest", "No effect: every quest can be started again."),
];

export function QuestForm(form: RecordForm<Quest>) {
  const { entry, update, faults } = form;
  return (
    <>
      <FormSection title="Quest rules">
        <RecordFields rows={RULES} {...form} />
      </FormSection>
      <FormSection
        title="Objectives"
        note="Only progress after the quest starts counts, in any order. If players can do a step earlier, finish the quest with the command Complete Quest. A step that must come last can wait for a switch."
        action={
          <AddButton
            onAdd={() =>
              update("Add quest objective", ({ objectives }) =>
                objectives.push(newObjective("New objective")),
              )
            }
          >
            Add Objective
          </AddButton>
        }
      >
        {entry.objectives.map((objective, index) => (
          <ObjectiveRow
            key={index}
            quest={entry}
            objective={objective}
            position={index}
            faultOf={(field) => faults.get(`objectives.${index}.${field}`)}
            onChange={(label, change) =>
              update(label, ({ objectives }) => Object.assign(objectives[index]!, change))
            }
            onDelete={() => update("Delete quest objective", ({ objectives }) => objectives.splice(index, 1))}
          />
        ))}
      </FormSection>
    </>
  );
}
