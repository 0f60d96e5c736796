import { runSync } from "@halvane/shared/model/sliced-work";
import { describeChange } from "../../bridge/value-changes";
import { checkProject } from "./check-project";
import { useEditorStore } from "./editor-store";

/** Remembers the project and its history at this moment. */
export function markHistory() {
  const { openedProject, historyPast } = useEditorStore.getState();

  /** Makes the project what it was, without a step, and forgets those since then. */
  function restore() {
    const now = useEditorStore.getState();
    if (!openedProject || now.historyPast === historyPast) return;
    if (now.openedProject?.rootPath !== openedProject.rootPath) return;
    useEditorStore.setState({
      // The very records of that time: equal ones would count as changed by the step before.
      openedProject: { ...now.openedProject, bundle: openedProject.bundle },
      historyPast,
      // The next edit must not join a step that is gone.
      lastHistoryGroupKey: null,
      validationIssues: checkProject(openedProject.bundle),
    });
  }

  return {
    /** Whether the project has changed since. */
    hasChanged: () => useEditorStore.getState().openedProject?.bundle !== openedProject?.bundle,
    /**
     * Takes the undo steps since then out of the history, provided that the project is again as it was: they would only
     * bring back what the author has taken back already.
     */
    forgetSteps() {
      const { openedProject: current } = useEditorStore.getState();
      if (runSync(describeChange(openedProject?.bundle, current?.bundle))) return;
      restore();
    },
    restore,
  };
}
