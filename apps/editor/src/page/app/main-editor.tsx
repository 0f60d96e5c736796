import { type CSSProperties, useEffect } from "react";
import { InspectorPanel } from "../inspector/inspector-panel";
import { BottomPanel } from "../output/bottom-panel";
import { ProjectPanel } from "../project-tree/project-panel";
import { useEditorStore } from "../store/editor-store";
import { packHistory } from "../store/pack-history";
import { inspectorFitsTab } from "../workbench/inspector-visibility";
import { ResizeHandle } from "../workbench/resize-handle";
import { useWorkbench } from "../workbench/workbench-store";
import { OpenDialog } from "./dialogs/open-dialog";
import { MainToolbar } from "./menus/main-toolbar";
import { TopMenu } from "./menus/top-menu";
import { rememberMaps } from "./opening/last-map";
import { CommandPalette } from "./palette/command-palette";
import { startAutosaveAndRecovery } from "./saving/autosave-and-recovery";
import { NoticeBars } from "./saving/notice-bars";
import { Workspace } from "./workspace/workspace";
import "./main-editor.css";

/** The main screen while a project is open. */
export function MainEditor() {
  const inspectorFits = useEditorStore(inspectorFitsTab);
  const selection = useEditorStore((state) => state.inspectorSelection);
  const { showInspector, showOutput, showCommands, panelSizes } = useWorkbench();
  const inspectorVisible = showInspector && inspectorFits;

  useEffect(startAutosaveAndRecovery, []);
  useEffect(rememberMaps, []);
  useEffect(packHistory, []);
  useEffect(() => {
    if (selection?.type === "event") useWorkbench.getState().setShowInspector(true);
  }, [selection]);

  const sizes = {
    "--left-panel": `${panelSizes.leftPanelWidth}px`,
    "--right-panel": `${panelSizes.rightPanelWidth}px`,
    "--bottom-panel": `${panelSizes.bottomPanelHeight}px`,
  } as CSSProperties;

  return (
    <div className="main-editor">
      <TopMenu />
      <MainToolbar />
      <NoticeBars />
      <div
        className={`editor-grid ${inspectorVisible ? "with-inspector" : ""} ${showOutput ? "with-output" : ""}`}
        style={sizes}
      >
        <ProjectPanel />
        <ResizeHandle direction="x" label="Resize project panel" panel="leftPanelWidth" />
        <Workspace />
        {inspectorVisible && (
          <>
            <ResizeHandle direction="x" label="Resize inspector" panel="rightPanelWidth" isBehind />
            <InspectorPanel />
          </>
        )}
        {showOutput && (
          <ResizeHandle direction="y" label="Resize output" panel="bottomPanelHeight" isBehind />
        )}
        <BottomPanel />
      </div>
      {showCommands && <CommandPalette />}
      <OpenDialog />
    </div>
  );
}
