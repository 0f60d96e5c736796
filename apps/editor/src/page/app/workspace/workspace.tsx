import { Suspense, useEffect, useRef } from "react";
import { useShallow } from "zustand/react/shallow";
import { isDialogOpen } from "../../form/top-dialog";
import { useEditorStore } from "../../store/editor-store";
import type { TabKind } from "../../store/workspace-tabs";
import { useScrollMemory } from "../../view-state/scroll-memory";
import { useWorkbench } from "../../workbench/workbench-store";
import { TabStrip } from "./tab-strip";
import { TOOLS } from "./tools";
import "./workspace.css";

export function Workspace() {
  const openTabs = useEditorStore((state) => state.openTabs);
  const activeTabId = useEditorStore((state) => state.activeTabId);
  const titles = useTabTitles();
  const active = openTabs.findIndex((tab) => tab.id === activeTabId);
  const activeKind = openTabs[active]?.kind;
  const content = useRef<HTMLDivElement>(null);
  useScrollMemory(content, `tool ${activeKind}`);

  return (
    <main className="workspace" aria-label="Workspace">
      <TabStrip titles={titles} />
      <div ref={content} className="workspace-content" role="tabpanel" aria-label={titles[active]}>
        {activeKind ? <ActiveTool kind={activeKind} /> : <NoEditor />}
      </div>
    </main>
  );
}

/** Map tabs show the map's current name, even after it was renamed. */
function useTabTitles(): string[] {
  return useEditorStore(
    useShallow(({ openTabs, openedProject }) =>
      openTabs.map(({ kind, resourceId, title }) => {
        const map = kind === "map" && openedProject?.bundle.maps.find(({ id }) => id === resourceId);
        return map ? map.name : title;
      }),
    ),
  );
}

function ActiveTool({ kind }: { kind: TabKind }) {
  const { Editor } = TOOLS[kind];
  return (
    <Suspense fallback={<div className="empty-state">Loading…</div>}>
      <FocusTool />
      <Editor />
    </Suspense>
  );
}

/**
 * Focuses the tool when the workbench requests it, or after a mouse click outside has opened the tool. The focus goes
 * to the list marked with `data-work`, or else just before the tool's first control.
 */
function FocusTool() {
  const wanted = useWorkbench((frame) => frame.isFocusRequested);
  const opened = useEditorStore(
    ({ activeTabId, activeDatabaseCategory }) => `${activeTabId} ${activeDatabaseCategory}`,
  );
  const start = useRef<HTMLSpanElement>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs when another tool opens.
  useEffect(() => {
    const tool = start.current!.parentElement!;
    if (!wanted && !isLeftByMouse(tool)) return;
    const work = tool.querySelector<HTMLElement>("[data-work]");
    // A fast author may have opened a dialog before the editor was loaded.
    if (!isDialogOpen()) (work ?? start.current)?.focus({ preventScroll: true });
    useWorkbench.getState().endFocusRequest();
  }, [wanted, opened]);
  return <span ref={start} className="work-start" tabIndex={-1} />;
}

/** Whether the focus is still on a button outside the tool, such as in the project tree, after a mouse click. */
function isLeftByMouse(tool: Element): boolean {
  const focused = document.activeElement!;
  return !tool.contains(focused) && !focused.matches(":focus-visible");
}

function NoEditor() {
  return (
    <div className="empty-state">
      <span className="empty-state-glyph" aria-hidden="true">
        ◫
      </span>
      <h2>No editor is open</h2>
      <p>Choose a map or tool from the project panel.</p>
    </div>
  );
}
