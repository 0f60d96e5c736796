import type { ComponentProps } from "react";
import { TextArea, TextInput } from "./controls";
import { Field, type FieldFrame } from "./field";

interface TextFieldProps
  extends FieldFrame,
    Omit<ComponentProps<"input">, "value" | "onChange" | "className"> {
  value: string;
  /** The record keeps its last text while the field is empty. */
  required?: boolean;
  rows?: number;
  onChange: (text: string) => void;
}

/** A labeled text input with one or more lines. */
export function TextField({
  label,
  help,
  error,
  inline,
  required,
  rows,
  onChange,
  ...input
}: TextFieldProps) {
  const report = (text: string) => {
    if (text.trim() || !required) onChange(text);
  };
  return (
    <Field label={label} help={help} error={error} inline={inline}>
      {rows ? (
        <TextArea
          {...(input as ComponentProps<"textarea">)}
          rows={rows}
          onChange={({ target }) => report(target.value)}
        />
      ) : (
        <TextInput {...input} onChange={({ target }) => report(target.value)} />
      )}
    </Field>
  );
}
