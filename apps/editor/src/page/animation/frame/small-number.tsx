import { NumberField } from "../../form/number-field";

interface SmallNumberProps {
  /** The heading of the card, such as "Box 1"; for screen readers only. */
  name: string;
  label: string;
  min?: number;
  max?: number;
  whole?: boolean;
  value: number;
  onChange: (value: number) => void;
}

export function SmallNumber({ name, label, value, ...field }: SmallNumberProps) {
  // Calculated sizes can have many decimal places.
  const shown = Number(value.toFixed(3));
  return (
    <NumberField inline label={label} aria-label={`${name} ${label}`} step={1} value={shown} {...field} />
  );
}
