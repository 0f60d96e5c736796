import { useRef } from "react";
import { type EditorStore, useEditorStore } from "./editor-store";

/**
 * For numbers that are typed digit by digit: "100" passes through 1 and 10. All that is typed from one focus to the next
 * is one step, and each edit begins with the project as it was before the first.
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
        // A save since then holds something else.
        before.current = { ...before.current!, dirty: useEditorStore.getState().dirty };
      } else before.current = now;
      change();
    },
  };
}
