import type { ReactNode } from "react";
import { platformKeys } from "../../form/command-key";
import { Icon, type IconName } from "../../form/icon";
import { useEditorStore } from "../../store/editor-store";
import { inspectorFitsTab } from "../../workbench/inspector-visibility";
import { useWorkbench } from "../../workbench/workbench-store";
import { ACTIONS, toggleInspectorBesideMap } from "../actions";
import { redoInProject, undoInProject } from "../undo-and-redo";
import "./main-toolbar.css";

export function MainToolbar() {
  const dirty = useEditorStore((state) => state.dirty);
  const saving = useEditorStore((state) => state.saving);
  const lastEdit = useEditorStore((state) => state.historyPast.at(-1)?.label);
  const undoneEdit = useEditorStore((state) => state.historyFuture[0]?.label);
  const inspectorFits = useEditorStore(inspectorFitsTab);
  const showInspector = useWorkbench((state) => state.showInspector);
  const showOutput = useWorkbench((state) => state.showOutput);
  const saveLabel = saving ? "Saving…" : dirty ? "Save*" : "Save";

  return (
    <div className="main-toolbar row" role="toolbar" aria-label="Main toolbar">
      <ToolButton label="Project guide" icon="home" onClick={ACTIONS.guide.run} />
      <ToolButton
        label={saveLabel}
        icon="save"
        className="save-button"
        disabled={saving}
        onClick={ACTIONS.save.run}
      />
      <Divider />
      <ToolButton
        label="Undo"
        detail={lastEdit}
        icon="undo"
        compact
        disabled={lastEdit === undefined}
        onClick={undoInProject}
      />
      <ToolButton
        label="Redo"
        detail={undoneEdit}
        icon="redo"
        compact
        disabled={undoneEdit === undefined}
        onClick={redoInProject}
      />
      <Divider />
      <ToolButton label="Create Map" icon="world" onClick={ACTIONS.createMap.run} />
      <ToolButton label="Combat" icon="sword" onClick={ACTIONS.skills.run} />
      <ToolButton label="Database" icon="spark" onClick={ACTIONS.actors.run} />
      <ToolButton label="Event Editor" icon="event" onClick={ACTIONS.events.run} />
      <button
        type="button"
        className="toolbar-search"
        aria-label="Find a tool or record"
        onClick={ACTIONS.find.run}
      >
        <Icon name="search" size={15} />
        <span className="ellipsis">Find anything</span>
        <kbd>{platformKeys("Ctrl K")}</kbd>
      </button>
      <span className="spacer" />
      <ToolButton
        label="Toggle inspector"
        icon="panel"
        compact
        pressed={showInspector && inspectorFits}
        onClick={toggleInspectorBesideMap}
      />
      <ToolButton
        label="Toggle output"
        icon="terminal"
        compact
        pressed={showOutput}
        onClick={ACTIONS.toggleOutput.run}
      />
      <ToolButton label="Current Map" icon="world" compact onClick={ACTIONS.playtestMap.run} />
      <ToolButton label="Playtest" icon="play" accent onClick={ACTIONS.playtest.run} />
      <ToolButton label="Build Game" icon="build" onClick={ACTIONS.build.run} />
    </div>
  );
}

function Divider(): ReactNode {
  return <span className="toolbar-divider" aria-hidden="true" />;
}

interface ToolButtonProps {
  label: string;
  /** The edit that the button would undo or redo, shown in the tooltip. */
  detail?: string;
  icon: IconName;
  onClick: () => void;
  disabled?: boolean;
  /** Shows only the icon. */
  compact?: boolean;
  /** The state of a toggle button; omit it for others. */
  pressed?: boolean;
  accent?: boolean;
  className?: string;
}

function ToolButton({
  label,
  detail,
  icon,
  onClick,
  disabled,
  compact,
  pressed,
  accent,
  className = "",
}: ToolButtonProps) {
  return (
    <button
      type="button"
      className={`tool-button ${compact ? "compact" : ""} ${accent ? "accent" : ""} ${className}`}
      title={detail ? `${label}: ${detail}` : label}
      aria-label={label}
      aria-pressed={pressed}
      disabled={disabled}
      onClick={onClick}
    >
      <Icon name={icon} />
      {!compact && <small>{label}</small>}
    </button>
  );
}
