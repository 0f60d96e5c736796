import { runSync } from "@halvane/shared/model/sliced-work";
import { describeChange } from "../../bridge/value-changes";
import { checkProject } from "./check-project";
import { useEditorStore } from "./editor-store";

/** Takes a snapshot of the project and its undo history, to revert to later. */
export function markHistory() {
  const { openedProject, historyPast } = useEditorStore.getState();

  /** Reverts the project to the snapshot without an undo step, and drops all steps made since. */
  function restore() {
    const now = useEditorStore.getState();
    if (!openedProject || now.historyPast === historyPast) return;
    if (now.openedProject?.rootPath !== openedProject.rootPath) return;
    useEditorStore.setState({
      // Restores the original record objects. The undo history would count equal copies as changes.
      openedProject: { ...now.openedProject, bundle: openedProject.bundle },
      historyPast,
      // The next edit must not be merged into a dropped step.
      lastHistoryGroupKey: null,
      validationIssues: checkProject(openedProject.bundle),
    });
  }

  return {
    /** Whether the project has changed since the snapshot. */
    hasChanged: () => useEditorStore.getState().openedProject?.bundle !== openedProject?.bundle,
    /**
     * Drops the undo steps made since the snapshot if the project is equal to it again: they would only bring back
     * edits that the author has already reverted.
     */
    forgetSteps() {
      const { openedProject: current } = useEditorStore.getState();
      if (runSync(describeChange(openedProject?.bundle, current?.bundle))) return;
      restore();
    },
    restore,
  };
}
