import { ProjectManifestSchema } from "@halvane/shared/model/manifest";
import { useMemo, useRef } from "react";
import { recordFaults } from "../../form/record-faults";
import { useEditorStore } from "../../store/editor-store";
import { openTool, useOpenedRecord } from "../../store/open-tool";
import { useScrollMemory } from "../../view-state/scroll-memory";
import { SettingsControl } from "./settings-control";
import { SECTION_NAMES, SECTION_NOTES, SETTINGS_SECTIONS } from "./settings-sections";
import "./project-settings.css";

const capitalized = (section: string) => section[0]!.toUpperCase() + section.slice(1);

export function ProjectSettings() {
  const manifest = useEditorStore((state) => state.openedProject?.bundle.manifest);
  const faults = useMemo(() => recordFaults(ProjectManifestSchema, manifest), [manifest]);
  // The tab stores the section, so that other tools can open it.
  const named = useOpenedRecord("settings");
  const section = SECTION_NAMES.find((name) => name === named) ?? "general";
  const form = useRef<HTMLFormElement>(null);
  useScrollMemory(form, `settings ${section}`);
  if (!manifest) return <p className="empty-state">No project is open.</p>;

  return (
    <div className="project-settings">
      <nav aria-label="Settings sections">
        <header>
          <span className="eyebrow">Project</span>
          <h2>Settings</h2>
        </header>
        {SECTION_NAMES.map((name) => (
          <button
            key={name}
            type="button"
            className="list-item"
            aria-current={name === section}
            onClick={() => openTool("settings", name)}
          >
            {capitalized(name)}
          </button>
        ))}
      </nav>
      <form ref={form} onSubmit={(event) => event.preventDefault()}>
        <header>
          <span className="eyebrow">Project settings</span>
          <h2>{capitalized(section)}</h2>
        </header>
        <div className="form-grid" key={section}>
          {SETTINGS_SECTIONS[section]
            .map((group) => [group].flat())
            .map((fields) => (
              <div
                key={fields[0]!.path}
                className={fields[0]!.kind === "check" ? "settings-checks stack" : "settings-group"}
              >
                {fields.map((field) => (
                  <SettingsControl key={field.path} field={field} error={faults.get(field.path)} />
                ))}
              </div>
            ))}
        </div>
        {SECTION_NOTES[section] && <p className="panel-note">{SECTION_NOTES[section]}</p>}
      </form>
    </div>
  );
}
