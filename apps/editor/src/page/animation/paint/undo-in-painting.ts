import { useEffect } from "react";
import { useEditorStore } from "../../store/editor-store";
import type { PaintSession } from "./paint-session";

const store = useEditorStore.getState;

let onShow: PaintSession | undefined;
/** The project's steps to redo when pixels were last changed: each edit of the project begins a new list of them. */
let stepsSincePainting: unknown;

/** Whether the author sees a painting, and has changed nothing else since he last changed pixels. */
export const isPaintingLatest = () => onShow !== undefined && stepsSincePainting === store().historyFuture;

export function useUndoInPainting(session: PaintSession): void {
  useEffect(() => {
    onShow = session;
    const unsubscribe = session.progress.subscribe(({ pixels }, before) => {
      if (pixels !== before.pixels) stepsSincePainting = store().historyFuture;
    });
    return () => {
      unsubscribe();
      onShow = undefined;
    };
  }, [session]);
}

/** Answers false where something else was changed last: then the step is one of the project. */
export function stepInPainting(step: "undo" | "redo"): boolean {
  if (!onShow || !isPaintingLatest()) return false;
  const { painting, progress, stepDone } = onShow;
  if (painting.isInStroke || progress.getState().isSaving) return true;
  if (step === "undo" ? painting.canUndo : painting.canRedo) stepDone(painting[step]());
  else tellOfEnd(`Nothing is left to ${step} in this painting.`);
  return true;
}

/** Once, also while the key is held. */
function tellOfEnd(message: string) {
  const last = store().output.at(-1);
  store().addOutput("info", message, last?.message === message ? last : undefined);
}
