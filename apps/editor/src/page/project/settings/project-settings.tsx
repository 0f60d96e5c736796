import { ProjectManifestSchema } from "@halvane/shared/model/manifest";
import { useMemo, useState } from "react";
import { recordFaults } from "../../form/record-faults";
import { useEditorStore } from "../../store/editor-store";
import { SettingsControl } from "./settings-control";
import { SECTION_NOTES, SETTINGS_SECTIONS, type SettingsSection } from "./settings-sections";
import "./project-settings.css";

const SECTIONS = Object.keys(SETTINGS_SECTIONS) as SettingsSection[];
const capitalised = (section: string) => section[0]!.toUpperCase() + section.slice(1);

export function ProjectSettings() {
  const manifest = useEditorStore((state) => state.openedProject?.bundle.manifest);
  const faults = useMemo(() => recordFaults(ProjectManifestSchema, manifest), [manifest]);
  const [section, setSection] = useState<SettingsSection>("general");
  if (!manifest) return <p className="empty-state">No project is open.</p>;

  return (
    <div className="project-settings">
      <nav aria-label="Settings sections">
        <header>
          <span className="eyebrow">Project</span>
          <h2>Settings</h2>
        </header>
        {SECTIONS.map((name) => (
          <button
            key={name}
            type="button"
            className="list-item"
            aria-current={name === section}
            onClick={() => setSection(name)}
          >
            {capitalised(name)}
          </button>
        ))}
      </nav>
      <form onSubmit={(event) => event.preventDefault()}>
        <header>
          <span className="eyebrow">Project settings</span>
          <h2>{capitalised(section)}</h2>
        </header>
        <div className="form-grid" key={section}>
          {SETTINGS_SECTIONS[section].map((group) => (
            <div
              key={group[0]!.path}
              className={group[0]!.kind === "check" ? "settings-checks" : "settings-group"}
            >
              {group.map((field) => (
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
