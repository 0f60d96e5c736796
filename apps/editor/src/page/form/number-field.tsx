import type { ComponentProps } from "react";
import { NumberInput } from "./controls";
import { Field, type FieldFrame } from "./field";
import { type NumberBounds, numberFrom } from "./field-values";

interface NumberFieldProps
  extends FieldFrame,
    NumberBounds,
    Omit<ComponentProps<"input">, "value" | "onChange" | "min" | "max" | "className"> {
  /** An empty text leaves the field blank. */
  value: number | "";
  /** The bounds only guide the arrows; the record takes whatever number is typed. */
  asTyped?: boolean;
  /** Called with a number that keeps to the bounds, whatever is typed. */
  onChange: (value: number) => void;
}

/** A labelled number. The field shows what is typed until it is left; the record only gets what it accepts. */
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
