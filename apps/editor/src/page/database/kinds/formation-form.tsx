import type { PartyFormation } from "@halvane/shared/model/formations";
import { AddButton } from "../../form/add-button";
import { Button } from "../../form/button";
import { NumberInput } from "../../form/controls";
import { numberFrom } from "../../form/field-values";
import { FormSection } from "../fields/form-section";
import type { RecordForm } from "../fields/record-form";
import { FormationPlan } from "./formation-plan";

const MOST_SLOTS = 8;

export function FormationForm({ entry, update }: RecordForm<PartyFormation>) {
  const { offsets } = entry;
  return (
    <FormSection
      title="Formation"
      note="Where each party member stands relative to the leader, in tiles. Row 1 is the leader. Followers past the last row fall back to the built-in trailing line. Positive Y is behind the leader. Formations don't turn with the leader: behind is always below on the screen."
    >
      <div className="formation">
        <div className="stack">
          {offsets.length > 0 && (
            <div className="row formation-row formation-axes" aria-hidden="true">
              <span className="field-label" />
              <span className="field-label">X</span>
              <span className="field-label">Y</span>
            </div>
          )}
          {offsets.map((offset, index) => (
            <div key={index} className="row formation-row">
              <span className="field-label">{index === 0 ? "Leader" : `Member ${index + 1}`}</span>
              {(["x", "y"] as const).map((axis) => (
                <NumberInput
                  key={axis}
                  aria-label={`Member ${index + 1} ${axis.toUpperCase()}`}
                  step={0.1}
                  value={offset[axis]}
                  onChange={({ target }) =>
                    update("Move formation slot", (formation) => {
                      formation.offsets[index]![axis] = numberFrom(target.value, {});
                    })
                  }
                />
              ))}
            </div>
          ))}
          <div className="row">
            <AddButton
              disabled={offsets.length >= MOST_SLOTS}
              onAdd={() =>
                update("Add formation slot", (formation) => formation.offsets.push({ x: 0, y: 1 }))
              }
            >
              Add slot
            </AddButton>
            <Button
              small
              disabled={offsets.length <= 1}
              onClick={() => update("Remove formation slot", (formation) => formation.offsets.pop())}
            >
              Remove last slot
            </Button>
          </div>
        </div>
        <FormationPlan points={offsets} />
      </div>
    </FormSection>
  );
}
