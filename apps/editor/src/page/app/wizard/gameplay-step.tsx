import { ProjectCreationOptionsSchema } from "@halvane/shared/model/project-options";
import { ChoiceField } from "../../form/choice-field";
import { NumberField } from "../../form/number-field";
import { boundsAt } from "../../form/schema-bounds";
import {
  COMBAT_MODE_HELP,
  COMBAT_MODES,
  MOVEMENT_MODES,
  PARTY_SIZES,
} from "../../project/settings/setting-choices";
import { PARTY_MODES } from "./choices";
import type { StepProps } from "./project-wizard";

export function GameplayStep({ options, change }: StepProps) {
  const isAlone = options.partyMode === "single";
  return (
    <>
      <ChoiceField
        label="Movement"
        value={options.movementMode}
        choices={MOVEMENT_MODES}
        onChoose={(movementMode) => change({ movementMode })}
      />
      <ChoiceField
        label="Combat mode"
        help={COMBAT_MODE_HELP}
        value={options.combatMode}
        choices={COMBAT_MODES}
        onChoose={(combatMode) => change({ combatMode })}
      />
      <ChoiceField
        className="form-wide"
        label="Party mode"
        value={options.partyMode}
        choices={PARTY_MODES}
        onChoose={(partyMode) => change({ partyMode, maxActiveParty: PARTY_SIZES[partyMode] })}
      />
      <NumberField
        label="Maximum active party"
        asTyped
        disabled={isAlone}
        {...boundsAt(ProjectCreationOptionsSchema, "maxActiveParty")}
        value={options.maxActiveParty}
        onChange={(maxActiveParty) => change({ maxActiveParty })}
      />
      <NumberField
        label="Maximum reserve party"
        help={!isAlone && "The game doesn't enforce this limit."}
        asTyped
        disabled={isAlone}
        {...boundsAt(ProjectCreationOptionsSchema, "maxReserveParty")}
        value={options.maxReserveParty}
        onChange={(maxReserveParty) => change({ maxReserveParty })}
      />
    </>
  );
}
