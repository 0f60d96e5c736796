import { leaveEmptySearch } from "../form/leave-on-enter";
import { textSearch } from "../form/text-search";
import { useEditorStore } from "../store/editor-store";
import { createViewState } from "../view-state/create-view-state";
import { ASSET_ENTRIES, DATABASE_ENTRIES, TOOL_ENTRIES } from "./entries";
import { MapRows } from "./map-rows";
import { TreeSection } from "./tree-section";
import "./project-panel.css";

const useTree = createViewState({ filter: "", expanded: { maps: true, assets: true, database: true } });

/** Clears the filter unless it matches this map's name. */
export function showInProjectTree({ name }: { name: string }): void {
  const { filter } = useTree.getState();
  if (!textSearch(filter)(name)) useTree.setState({ filter: "" });
}

/** The panel on the left: the project's maps and links to all tools. */
export function ProjectPanel() {
  const bundle = useEditorStore((state) => state.openedProject?.bundle);
  const openTab = useEditorStore((state) => state.openTab);
  const setDatabaseCategory = useEditorStore((state) => state.setDatabaseCategory);
  const { filter, expanded } = useTree();
  if (!bundle) return null;

  const section = (name: keyof typeof expanded) => ({
    expanded: expanded[name],
    toggle: () => useTree.setState({ expanded: { ...expanded, [name]: !expanded[name] } }),
  });
  const { actors, enemies, skills, items } = bundle.database;
  const recordCount = actors.length + enemies.length + skills.length + items.length;

  return (
    <aside className="project-panel" aria-label="Project">
      <header className="project-heading row">
        <div className="ellipsis">
          <span className="eyebrow">Project</span>
          <strong className="ellipsis">{bundle.manifest.projectName}</strong>
        </div>
        <ProjectStatus />
      </header>
      <input
        type="search"
        className="project-filter"
        placeholder="Filter project…"
        aria-label="Filter project"
        value={filter}
        onChange={(event) => useTree.setState({ filter: event.target.value })}
        onKeyDown={leaveEmptySearch}
      />
      <div className="project-tree">
        <TreeSection label="Maps" count={bundle.maps.length} {...section("maps")}>
          {/* Remounted when the filter is cleared, so that the list scrolls to the open map. */}
          <MapRows key={filter ? "found" : "all"} maps={bundle.maps} filter={filter} />
        </TreeSection>
        <TreeSection label="Assets" count={bundle.assets.length} {...section("assets")}>
          {ASSET_ENTRIES.map(({ label, tab }) => (
            <TreeEntry key={label} glyph="◇" label={label} onOpen={() => openTab(tab)} />
          ))}
        </TreeSection>
        <TreeSection label="Database" count={recordCount} {...section("database")}>
          {DATABASE_ENTRIES.map(({ label, category }) => (
            <TreeEntry key={label} glyph="◆" label={label} onOpen={() => setDatabaseCategory(category)} />
          ))}
        </TreeSection>
        <div className="tree-tools">
          {TOOL_ENTRIES.map(({ glyph, label, tab }) => (
            <TreeEntry key={label} glyph={glyph} label={label} onOpen={tab && (() => openTab(tab))} />
          ))}
        </div>
      </div>
    </aside>
  );
}

/** The status dot beside the project's name. */
function ProjectStatus() {
  const hasErrors = useEditorStore((state) =>
    state.validationIssues.some((issue) => issue.severity === "error"),
  );
  const status = hasErrors ? "validation found errors" : "no validation errors";
  return (
    <span className={`project-status ${hasErrors ? "has-errors" : ""}`} title={`Project status: ${status}`} />
  );
}

function TreeEntry({ glyph, label, onOpen }: { glyph: string; label: string; onOpen?: () => void }) {
  return (
    <button
      type="button"
      className="list-item tree-entry"
      disabled={!onOpen}
      title={onOpen ? undefined : "Unfinished"}
      onClick={onOpen}
    >
      <span className="tree-glyph" aria-hidden="true">
        {glyph}
      </span>
      <span className="ellipsis">{label}</span>
      {!onOpen && <small className="tree-note">planned</small>}
    </button>
  );
}
