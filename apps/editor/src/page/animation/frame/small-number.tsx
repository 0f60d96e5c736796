import { NumberField } from "../../form/number-field";

interface SmallNumberProps {
  /** The thing that the number belongs to, such as "Box 1"; only read aloud. */
  name: string;
  label: string;
  min?: number;
  max?: number;
  whole?: boolean;
  value: number;
  onChange: (value: number) => void;
}

/** A number in a card, whose heading already says what it belongs to. */
export function SmallNumber({ name, label, value, ...field }: SmallNumberProps) {
  // Of calculated sizes nobody wants to read more.
  const shown = Number(value.toFixed(3));
  return (
    <NumberField inline label={label} aria-label={`${name} ${label}`} step={1} value={shown} {...field} />
  );
}
