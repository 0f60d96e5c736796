import type { ComponentProps, ReactNode } from "react";
import { Slider } from "./controls";
import { Field } from "./field";

interface SliderFieldProps extends Omit<ComponentProps<"input">, "onChange"> {
  label: ReactNode;
  help?: ReactNode;
  error?: ReactNode;
  inline?: boolean;
  onChange: (value: number) => void;
}

/** A labelled number that is dragged. */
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
