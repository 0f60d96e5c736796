import type { ComponentProps } from "react";
import { Slider } from "./controls";
import { Field, type FieldFrame } from "./field";

interface SliderFieldProps extends FieldFrame, Omit<ComponentProps<"input">, "onChange"> {
  onChange: (value: number) => void;
}

/** A labeled slider for a number. */
export function SliderField({
  label,
  help,
  error,
  inline,
  className,
  onChange,
  ...slider
}: SliderFieldProps) {
  return (
    <Field label={label} help={help} error={error} inline={inline} className={className}>
      <Slider {...slider} onChange={({ target }) => onChange(Number(target.value))} />
    </Field>
  );
}
