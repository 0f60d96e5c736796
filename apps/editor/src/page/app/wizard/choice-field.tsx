import { Select } from "../../form/controls";
import { Field } from "../../form/field";

interface ChoiceFieldProps<Value extends string> {
  label: string;
  value: Value;
  choices: [Value, string][];
  onChoose: (value: Value) => void;
}

export function ChoiceField<Value extends string>({
  label,
  value,
  choices,
  onChoose,
}: ChoiceFieldProps<Value>) {
  return (
    <Field label={label}>
      <Select value={value} onChange={({ target }) => onChoose(target.value as Value)}>
        {choices.map(([choice, text]) => (
          <option key={choice} value={choice}>
            {text}
          </option>
        ))}
      </Select>
    </Field>
  );
}
