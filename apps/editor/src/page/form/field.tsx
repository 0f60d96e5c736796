import type { ReactNode } from "react";

/** The parts around a control. */
export interface FieldFrame {
  label: ReactNode;
  help?: ReactNode;
  error?: ReactNode;
  /** Places label and control side by side. */
  inline?: boolean;
}

interface FieldProps extends FieldFrame {
  className?: string;
  children: ReactNode;
}

/**
 * A labeled form row with one control. Only the label is part of the control's accessible name, not the help or the
 * error.
 */
export function Field({ label, help, error, inline = false, className = "", children }: FieldProps) {
  return (
    <div className={`field ${inline ? "field-inline" : ""} ${error ? "field-invalid" : ""} ${className}`}>
      {/* biome-ignore lint/a11y/noLabelWithoutControl: the control is the child */}
      <label className="field-control">
        <span className="field-label">{label}</span>
        {children}
      </label>
      {help && <small className="field-help">{help}</small>}
      {error && <small className="field-error">{error}</small>}
    </div>
  );
}
