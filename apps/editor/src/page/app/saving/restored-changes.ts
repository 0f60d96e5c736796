import { useEditorStore } from "../../store/editor-store";

/** The undo step that restores unsaved changes. */
export const RESTORE_STEP = "Restore crash recovery";

let isIncluded = false;

/** Whether the open project contains restored changes, so that their recovery copy isn't offered again. */
export const hasRestored = (): boolean => isIncluded;

// Follows each step, because the history drops the oldest ones.
useEditorStore.subscribe(({ historyPast, historyFuture }) => {
  const [last, next] = [historyPast.at(-1), historyFuture[0]];
  if (last?.label === RESTORE_STEP) isIncluded = true;
  else if (next?.label === RESTORE_STEP || !(last || next)) isIncluded = false;
});
