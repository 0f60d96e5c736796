import { finish } from "@halvane/shared/model/steps";
import { describeChange } from "../../bridge/value-changes";
import { useEditorStore } from "./editor-store";

/**
 * Answers what takes the undo steps since now out of the history, provided that the project is again as it is now:
 * they would only bring back what the author has taken back already.
 */
export function markHistory(): () => void {
  const { openedProject, historyPast } = useEditorStore.getState();
  return () => {
    const now = useEditorStore.getState();
    if (!openedProject || now.historyPast === historyPast) return;
    if (now.openedProject?.rootPath !== openedProject.rootPath) return;
    if (finish(describeChange(openedProject.bundle, now.openedProject.bundle))) return;
    useEditorStore.setState({
      // The very records of that time: equal ones would count as changed by the step before.
      openedProject: { ...now.openedProject, bundle: openedProject.bundle },
      historyPast,
      // The next edit must not join a step that is gone.
      lastHistoryGroupKey: null,
    });
  };
}
