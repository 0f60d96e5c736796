import type { ReactNode } from "react";
import { Select } from "./controls";
import { Field } from "./field";

interface ChoiceFieldProps<Value extends string> {
  label: string;
  value: Value;
  /** The stored value and what the author reads. */
  choices: readonly (readonly [Value, string])[];
  onChoose: (value: Value) => void;
  help?: ReactNode;
  error?: ReactNode;
  disabled?: boolean;
  className?: string;
}

/** A labelled drop-down list. */
export function ChoiceField<Value extends string>({
  value,
  choices,
  onChoose,
  disabled,
  ...field
}: ChoiceFieldProps<Value>) {
  return (
    <Field {...field}>
      <Select value={value} disabled={disabled} onChange={({ target }) => onChoose(target.value as Value)}>
        {choices.map(([choice, text]) => (
          <option key={choice} value={choice}>
            {text}
          </option>
        ))}
      </Select>
    </Field>
  );
}
