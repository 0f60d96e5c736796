import { useRef } from "react";
import { type EditorStore, useEditorStore } from "./editor-store";

/**
 * Merges the edits of a number that is typed digit by digit ("100" passes through 1 and 10) into one undo step. Until
 * the field gets the focus again, each edit starts from the project as it was before the first one.
 */
export function useTypedEdit() {
  const before = useRef<EditorStore>(null);
  return {
    onFocus: () => {
      before.current = null;
    },
    edit(change: () => void) {
      const now = useEditorStore.getState();
      const start = before.current?.openedProject?.bundle;
      if (start && now.historyPast.at(-1)?.snapshot === start) {
        now.dropEditsSince(before.current!);
        // Updates `dirty`, because the project may have been saved since the first edit.
        before.current = { ...before.current!, dirty: useEditorStore.getState().dirty };
      } else before.current = now;
      change();
    },
  };
}
