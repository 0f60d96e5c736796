import { type StatusEffect, StatusEffectSchema } from "@halvane/shared/model/status-effects";
import { fieldsOf } from "../fields/field-rows";
import { FormSection } from "../fields/form-section";
import { RecordFields } from "../fields/record-fields";
import type { RecordForm } from "../fields/record-form";

const { asset, flag, number } = fieldsOf(StatusEffectSchema);
const FACTOR = { step: 0.05 };

const BEHAVIOR = [
  asset("iconAssetId", "Status icon", "Change status icon", "icon"),
  number("durationMs", "Duration (ms)", "Change status duration", { help: "Runs only during battles." }),
  number("maximumStacks", "Maximum stacks", "Change status stacks", { help: "Only skills add stacks." }),
  number("damagePerSecond", "Damage per second", "Change status damage"),
  number("healingPerSecond", "Healing per second", "Change status healing"),
  number("attackMultiplier", "Attack multiplier", "Change attack modifier", FACTOR),
  number("defenseMultiplier", "Defense multiplier", "Change defense modifier", FACTOR),
  number("movementMultiplier", "Movement multiplier", "Change movement modifier", FACTOR),
  flag("persistAfterBattle", "Persist after battle", "Toggle persistent status"),
];

export function StatusForm(form: RecordForm<StatusEffect>) {
  return (
    <FormSection
      title="Status behavior"
      note="Apart from the movement multiplier, works only in battle, on enemies and the controlled character."
    >
      <RecordFields rows={BEHAVIOR} {...form} />
    </FormSection>
  );
}
