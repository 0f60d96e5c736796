import type { ReactNode } from "react";

interface FormSectionProps {
  title: string;
  /** Shown beside the title. */
  action?: ReactNode;
  note?: ReactNode;
  children: ReactNode;
}

export function FormSection({ title, action, note, children }: FormSectionProps) {
  return (
    <section className="stack" aria-label={title}>
      <header className="row">
        <h3>{title}</h3>
        <span className="spacer" />
        {action}
      </header>
      {note && <p className="panel-note">{note}</p>}
      {children}
    </section>
  );
}
