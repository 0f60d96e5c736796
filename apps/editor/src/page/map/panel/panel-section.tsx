import { type ReactNode, useEffect, useRef } from "react";
import { flushSync } from "react-dom";
import { useMapEditor } from "../map-editor-state";

interface PanelSectionProps {
  title: string;
  children: ReactNode;
}

/** A collapsible section. The content of a closed section isn't rendered. */
export function PanelSection({ title, children }: PanelSectionProps) {
  const open = useMapEditor((state) => state.openSections.has(title));
  const isWanted = useMapEditor((state) => state.wantedSection === title);
  const section = useRef<HTMLElement>(null);
  useEffect(() => {
    if (!isWanted) return;
    section.current?.scrollIntoView({ block: "nearest" });
    useMapEditor.setState({ wantedSection: null });
  }, [isWanted]);
  return (
    <section ref={section} className="panel-section">
      <button
        type="button"
        className="panel-section-heading"
        aria-expanded={open}
        onClick={({ currentTarget }) => {
          flushSync(() => toggle(title));
          currentTarget.parentElement?.scrollIntoView({ block: "nearest" });
        }}
      >
        <span aria-hidden="true">{open ? "▾" : "▸"}</span>
        {title}
      </button>
      {open && <div className="panel-section-content stack">{children}</div>}
    </section>
  );
}

function toggle(title: string) {
  useMapEditor.setState(({ openSections }) => {
    const changed = new Set(openSections);
    if (!changed.delete(title)) changed.add(title);
    return { openSections: changed };
  });
}
