import type { ComponentProps, ReactNode } from "react";
import { Select } from "./controls";
import { Field } from "./field";

interface ChoiceFieldProps<Value extends string>
  extends Omit<ComponentProps<"select">, "value" | "onChange"> {
  label: string;
  value: Value;
  /** The stored value and what the author reads. */
  choices: readonly (readonly [Value, string])[];
  onChoose: (value: Value) => void;
  help?: ReactNode;
  error?: ReactNode;
  inline?: boolean;
}

/** A labelled drop-down list. */
export function ChoiceField<Value extends string>({
  label,
  value,
  choices,
  onChoose,
  help,
  error,
  inline,
  className,
  ...select
}: ChoiceFieldProps<Value>) {
  return (
    <Field label={label} help={help} error={error} inline={inline} className={className}>
      <Select {...select} value={value} onChange={({ target }) => onChoose(target.value as Value)}>
        {choices.map(([choice, text]) => (
          <option key={choice} value={choice}>
            {text}
          </option>
        ))}
      </Select>
    </Field>
  );
}
