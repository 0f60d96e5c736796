import type { ReactNode } from "react";

interface FieldProps {
  label: ReactNode;
  help?: ReactNode;
  error?: ReactNode;
  /** Label and control side by side. */
  inline?: boolean;
  className?: string;
  children: ReactNode;
}

/** A labelled form row around one control. */
export function Field({ label, help, error, inline = false, className = "", children }: FieldProps) {
  return (
    // biome-ignore lint/a11y/noLabelWithoutControl: the control is the child
    <label className={`field ${inline ? "field-inline" : ""} ${error ? "field-invalid" : ""} ${className}`}>
      <span className="field-label">{label}</span>
      {children}
      {help && <small className="field-help">{help}</small>}
      {error && <small className="field-error">{error}</small>}
    </label>
  );
}
