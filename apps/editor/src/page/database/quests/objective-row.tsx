import type { Quest, QuestObjective } from "@halvane/shared/model/quests";
import { UNCHOSEN_TARGET } from "@halvane/shared/rules/new-database-records";
import { isInQuestCycle } from "@halvane/shared/rules/quests";
import { RemoveButton } from "../../form/button";
import { ChoiceField, type Choices } from "../../form/choice-field";
import { NumberField } from "../../form/number-field";
import { RecordField } from "../../form/record-field";
import { TextField } from "../../form/text-field";
import { useProject } from "../fields/record-form";
import { lacksInteraction, useObjectiveTargets } from "./use-objective-targets";

const KINDS: Choices<QuestObjective["type"]> = [
  ["speak", "Speak to character"],
  ["reach", "Reach location"],
  ["defeat-enemy", "Defeat enemy"],
  ["collect-item", "Collect item"],
  ["activate-event", "Activate event"],
  ["switch", "Set switch"],
  ["variable", "Reach variable value"],
  ["quest", "Complete quest"],
];
const COUNTED = new Set<QuestObjective["type"]>(["defeat-enemy", "collect-item", "variable"]);

interface ObjectiveRowProps {
  quest: Quest;
  objective: QuestObjective;
  position: number;
  faultOf: (field: keyof QuestObjective) => string | undefined;
  onChange: (label: string, change: Partial<QuestObjective>) => void;
  onDelete: () => void;
}

export function ObjectiveRow({ quest, objective, position, faultOf, onChange, onDelete }: ObjectiveRowProps) {
  const { type, targetId } = objective;
  const targets = useObjectiveTargets(type);
  const isUnchosen = targetId === UNCHOSEN_TARGET && !targets.some(({ id }) => id === targetId);
  const quests = useProject(({ database }) => database.quests);
  const isCircular = type === "quest" && isInQuestCycle(quest, targetId, quests);
  const isMute = useProject(({ maps }) => lacksInteraction(objective, maps));
  const targetError =
    (isUnchosen && "Choose a target.") ||
    (isCircular && "That quest waits for this one, so neither can be completed.") ||
    (isMute && 'None of its pages has the trigger "Player interaction".');
  return (
    <fieldset className="card objective" aria-label={`Objective ${position + 1}`}>
      <header className="row">
        <span className="badge">{position + 1}</span>
        <TextField
          label="Description"
          error={faultOf("description")}
          value={objective.description}
          onChange={(description) => onChange("Edit quest objective", { description })}
        />
        <RemoveButton label="Delete objective" disabled={quest.objectives.length === 1} onClick={onDelete} />
      </header>
      <div className="record-fields record-fields-small">
        <ChoiceField
          label="Kind"
          value={type}
          choices={KINDS}
          onChoose={(next) =>
            // Resets the amount if the new type has no amount field. Otherwise, the game would still require the old
            // amount.
            onChange("Change objective type", {
              type: next,
              ...(!COUNTED.has(next) && { requiredAmount: 1 }),
            })
          }
        />
        <RecordField
          label="Target"
          error={targetError}
          value={isUnchosen ? "" : targetId}
          records={targets}
          onChoose={(id) => onChange("Change objective target", { targetId: id })}
        />
        {COUNTED.has(type) && (
          <NumberField
            label={type === "variable" ? "Value" : "Count"}
            error={faultOf("requiredAmount")}
            asTyped
            min={1}
            whole
            value={objective.requiredAmount}
            onChange={(requiredAmount) => onChange("Change objective amount", { requiredAmount })}
          />
        )}
      </div>
    </fieldset>
  );
}
