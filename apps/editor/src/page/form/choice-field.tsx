import type { ComponentProps, ReactNode } from "react";
import { Select } from "./controls";
import { Field, type FieldFrame } from "./field";

/** The stored value, the option's text, and help that is shown while it is selected. */
type Choice<Value extends string = string> = readonly [value: Value, text: string, help?: string];
export type Choices<Value extends string = string> = readonly Choice<Value>[];

interface ChoiceFieldProps<Value extends string>
  extends FieldFrame,
    Omit<ComponentProps<"select">, "value" | "onChange"> {
  value: Value;
  choices: Choices<Value>;
  onChoose: (value: Value) => void;
  /** Shown unless the selected option has its own help. */
  help?: ReactNode;
}

/** A labeled drop-down list. */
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
  const ownHelp = choices.find(([choice]) => choice === value)?.[2];
  return (
    <Field label={label} help={ownHelp ?? help} error={error} inline={inline} className={className}>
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
