import { useEffect } from "react";
import { useEditorStore } from "../../store/editor-store";
import type { HistoryEntry } from "../../store/history";
import type { PaintSession } from "./paint-session";

const store = useEditorStore.getState;

let onShow: PaintSession | undefined;

/** The project's last step when pixels were last changed, and those that had been taken back by then. */
interface PlaceInHistory {
  last: HistoryEntry | undefined;
  undone: HistoryEntry[];
}
let painted: PlaceInHistory | undefined;

/** Whether the author sees a painting, and everything else that he has changed since he last changed pixels is undone. */
export const isPaintingLatest = () =>
  onShow !== undefined && painted !== undefined && painted.last === store().historyPast.at(-1);

function notePainting(): void {
  const { historyPast, historyFuture, lastHistoryGroupKey } = store();
  painted = { last: historyPast.at(-1), undone: historyFuture };
  // What is edited next must not join a step from before.
  if (lastHistoryGroupKey) useEditorStore.setState({ lastHistoryGroupKey: null });
}

export function useUndoInPainting(session: PaintSession): void {
  useEffect(() => {
    onShow = session;
    const unsubscribe = session.progress.subscribe(({ pixels }, before) => {
      if (pixels !== before.pixels) notePainting();
    });
    return () => {
      unsubscribe();
      onShow = undefined;
    };
  }, [session]);
}

/** Answers false where something else was changed last: then the step is one of the project. */
export function stepInPainting(step: "undo" | "redo"): boolean {
  if (!onShow || !painted || !isPaintingLatest()) return false;
  const { painting, progress, stepDone } = onShow;
  const { undone } = painted;
  if (painting.isInStroke || progress.getState().isSaving) return true;
  if (step === "undo" ? painting.canUndo : painting.canRedo) {
    stepDone(painting[step]());
    painted.undone = undone;
  } else if (step === "redo" && undone !== store().historyFuture) return false;
  else tellOfEnd(`Nothing is left to ${step} in this painting.`);
  return true;
}

/** Once, also while the key is held. */
function tellOfEnd(message: string) {
  const last = store().output.at(-1);
  store().addOutput("info", message, last?.message === message ? last : undefined);
}
