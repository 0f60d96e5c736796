import type { ComponentProps } from "react";
import { NumberInput } from "./controls";
import { Field, type FieldFrame } from "./field";
import { type NumberBounds, numberFrom } from "./field-values";

interface NumberFieldProps
  extends FieldFrame,
    NumberBounds,
    Omit<ComponentProps<"input">, "value" | "onChange" | "min" | "max" | "className"> {
  /** An empty string leaves the field empty. */
  value: number | "";
  /** Accepts any typed number: the bounds only limit the arrows. */
  asTyped?: boolean;
  /** Called with a number within the bounds, unless `asTyped` is set. */
  onChange: (value: number) => void;
}

/** A labeled number input. It shows the typed text until it loses the focus; `onChange` always gets a number. */
export function NumberField({
  label,
  help,
  error,
  inline,
  min,
  max,
  whole,
  asTyped,
  onChange,
  ...input
}: NumberFieldProps) {
  return (
    <Field label={label} help={help} error={error} inline={inline}>
      <NumberInput
        {...input}
        min={min}
        max={max}
        whole={whole}
        step={input.step ?? (whole ? 1 : "any")}
        onChange={({ target }) => onChange(numberFrom(target.value, asTyped ? {} : { min, max, whole }))}
      />
    </Field>
  );
}
