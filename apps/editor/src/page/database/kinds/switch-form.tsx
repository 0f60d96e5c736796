import { type SwitchDefinition, SwitchDefinitionSchema } from "@halvane/shared/model/switches";
import { fieldsOf } from "../fields/field-rows";
import { FormSection } from "../fields/form-section";
import { RecordFields } from "../fields/record-fields";
import type { RecordForm } from "../fields/record-form";

const { flag } = fieldsOf(SwitchDefinitionSchema);

const DEFINITION = [flag("defaultValue", "On by default", "Change switch default")];

export function SwitchForm(form: RecordForm<SwitchDefinition>) {
  return (
    <FormSection title="Switch definition">
      <RecordFields rows={DEFINITION} {...form} />
    </FormSection>
  );
}
