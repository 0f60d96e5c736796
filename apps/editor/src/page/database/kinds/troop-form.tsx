import { type EnemyTroop, type EnemyTroopMember, EnemyTroopSchema } from "@halvane/shared/model/troops";
import { AddButton } from "../../form/add-button";
import { Button } from "../../form/button";
import { NumberField } from "../../form/number-field";
import { RecordField } from "../../form/record-field";
import { fieldsOf } from "../fields/field-rows";
import { FormSection } from "../fields/form-section";
import { RecordFields } from "../fields/record-fields";
import { type RecordForm, useProject } from "../fields/record-form";
import { RecordPicture } from "../list/record-picture";
import { FormationPlan } from "./formation-plan";

const MOST_MEMBERS = 12;

const { asset } = fieldsOf(EnemyTroopSchema);

const STAGE = [
  asset(
    "battleMusicAssetId",
    "Battle music (optional)",
    "Assign troop battle music",
    ({ type }) => type === "audio",
  ),
  asset(
    "battleBackgroundAssetId",
    "Battle background (optional)",
    "Assign troop battle background",
    ({ type }) => type === "image",
  ),
];

export function TroopForm(form: RecordForm<EnemyTroop>) {
  const { entry, update, faults } = form;
  const enemies = useProject(({ database }) => database.enemies);
  const { members } = entry;
  const change = (label: string, index: number, next: Partial<EnemyTroopMember>) =>
    update(label, (troop) => Object.assign(troop.members[index]!, next));

  return (
    <FormSection
      title="Formation"
      note="For random encounters: a map lists its troops under Encounters. Offsets are in tiles from where the encounter starts, so a formation reads the same on a map with a different tile size. They count only in separate arenas."
    >
      <div className="formation">
        <div className="stack">
          {members.map(({ enemyId, x, y }, index) => (
            // biome-ignore lint/a11y/useSemanticElements: a fieldset would add a border
            <div key={index} role="group" aria-label={`Member ${index + 1}`} className="row formation-row">
              <RecordPicture category="enemies" record={enemies.find(({ id }) => id === enemyId)} />
              <RecordField
                label="Enemy"
                error={enemyId === "" && "Choose an enemy."}
                value={enemyId}
                records={enemies}
                none="Choose…"
                onChoose={(id) => change("Change troop member", index, { enemyId: id })}
              />
              {(["x", "y"] as const).map((axis) => (
                <NumberField
                  key={axis}
                  label={`Offset ${axis.toUpperCase()}`}
                  error={faults.get(`members.${index}.${axis}`)}
                  asTyped
                  min={-20}
                  max={20}
                  step={0.5}
                  value={axis === "x" ? x : y}
                  onChange={(value) => change("Move troop member", index, { [axis]: value })}
                />
              ))}
            </div>
          ))}
          <div className="row">
            <AddButton
              disabled={members.length >= MOST_MEMBERS}
              onAdd={() =>
                update("Add troop member", (troop) =>
                  troop.members.push({ enemyId: enemies[0]?.id ?? "", x: troop.members.length, y: 0 }),
                )
              }
            >
              Add member
            </AddButton>
            <Button
              small
              disabled={members.length <= 1}
              onClick={() => update("Remove troop member", (troop) => troop.members.pop())}
            >
              Remove last
            </Button>
          </div>
        </div>
        <FormationPlan points={members} />
      </div>
      <RecordFields rows={STAGE} {...form} />
    </FormSection>
  );
}
