import type { ComponentProps } from "react";
import { Select } from "./controls";
import { Field, type FieldFrame } from "./field";

interface RecordFieldProps
  extends FieldFrame,
    Omit<ComponentProps<"select">, "value" | "onChange" | "className"> {
  /** The stored id, also one whose record is gone. */
  value: string | undefined;
  records: readonly { id: string; name: string }[];
  /** The text of the choice that names no record; absent where there has to be one. */
  none?: string;
  /** An empty id stands for no record. */
  onChoose: (id: string) => void;
}

/** Chooses one of the project's records by name. A record that is gone is shown as missing and can be replaced. */
export function RecordField({
  label,
  help,
  error,
  inline,
  value = "",
  records,
  none,
  onChoose,
  ...select
}: RecordFieldProps) {
  const isMissing = value !== "" && !records.some(({ id }) => id === value);
  return (
    <Field label={label} help={help} error={error} inline={inline}>
      <Select {...select} value={value} onChange={({ target }) => onChoose(target.value)}>
        {none !== undefined && <option value="">{none}</option>}
        {none === undefined && value === "" && <option value="">Choose…</option>}
        {isMissing && <option value={value}>{value} (missing)</option>}
        {records.map(({ id, name }, position) => (
          // A damaged project may hold an id twice, and options that share a key are never taken away.
          <option key={`${position} ${id}`} value={id}>
            {name}
          </option>
        ))}
      </Select>
    </Field>
  );
}
