import type { ReactNode } from "react";

interface TreeSectionProps {
  label: string;
  count: number;
  expanded: boolean;
  toggle: () => void;
  children: ReactNode;
}

export function TreeSection({ label, count, expanded, toggle, children }: TreeSectionProps) {
  return (
    <section className="tree-section">
      <button type="button" className="tree-heading" aria-expanded={expanded} onClick={toggle}>
        <span aria-hidden="true">{expanded ? "▾" : "▸"}</span>
        <strong>{label}</strong>
        <small>{count}</small>
      </button>
      {expanded && children}
    </section>
  );
}
