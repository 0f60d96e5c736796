import { useRef } from "react";
import { type EditorStore, useEditorStore } from "./editor-store";

/**
 * Merges the edits while a number is typed digit by digit ("100" passes through 1 and 10) into one undo step. Each
 * edit replaces the previous one: it starts from the project as it was when the typing began.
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
