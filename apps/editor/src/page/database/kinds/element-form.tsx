import { type ElementDefinition, ElementDefinitionSchema } from "@halvane/shared/model/elements";
import { fieldsOf } from "../fields/field-rows";
import { FormSection } from "../fields/form-section";
import { RecordFields } from "../fields/record-fields";
import type { RecordForm } from "../fields/record-form";

const { asset, text } = fieldsOf(ElementDefinitionSchema);

const ELEMENT = [
  text(
    "key",
    "Key",
    "Change element key",
    "What a skill's Element field types to mean this. Changing it orphans every skill and resistance already using the old key.",
  ),
  text("color", "Colour", "Change element colour"),
  asset("iconAssetId", "Element icon", "Change element icon", "icon", "Editor only."),
];

export function ElementForm(form: RecordForm<ElementDefinition>) {
  return (
    <FormSection title="Element">
      <RecordFields rows={ELEMENT} {...form} />
    </FormSection>
  );
}
