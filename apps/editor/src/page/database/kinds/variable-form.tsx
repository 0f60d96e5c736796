import type { VariableDefinition } from "@halvane/shared/model/variables";
import { ChoiceField, type Choices } from "../../form/choice-field";
import { TextField } from "../../form/text-field";
import { useValuePerOption } from "../../form/use-value-per-option";
import { FormSection } from "../fields/form-section";
import type { RecordForm } from "../fields/record-form";
import { defaultText, emptyDefault, readDefault } from "./variable-default";

const TYPES: Choices<VariableDefinition["type"]> = [
  ["number", "Number"],
  ["boolean", "Boolean"],
  ["string", "String"],
  ["actor", "Actor reference"],
  ["item", "Item reference"],
  ["map", "Map reference"],
  ["position", "Position"],
  ["identifier", "Generic identifier"],
];

export function VariableForm({ entry, update, faults }: RecordForm<VariableDefinition>) {
  const valueFor = useValuePerOption(entry.type, entry.defaultValue);
  return (
    <FormSection title="Variable definition">
      <div className="record-fields">
        <ChoiceField
          label="Type"
          value={entry.type}
          choices={TYPES}
          onChoose={(type) => {
            const defaultValue = valueFor(type, emptyDefault(type));
            update("Change variable type", { type, defaultValue });
          }}
        />
        <TextField
          key={entry.type}
          label="Default value"
          error={faults.get("defaultValue")}
          value={defaultText(entry.defaultValue)}
          onChange={(text) => update("Change variable default", { defaultValue: readDefault(text, entry) })}
        />
      </div>
    </FormSection>
  );
}
