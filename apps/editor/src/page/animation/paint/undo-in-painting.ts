import { useEffect } from "react";
import { useEditorStore } from "../../store/editor-store";
import type { PaintSession } from "./paint-session";

const store = useEditorStore.getState;

/** The painting on show. Each edit of the project begins a new list of steps that can be redone. */
let workedIn: { session: PaintSession; projectSteps: unknown } | undefined;

/** Whether the author has painted, or begun to, and changed nothing else since: then Ctrl+Z is about the painting. */
export const isPaintingLatest = () =>
  workedIn !== undefined && workedIn.projectSteps === store().historyFuture;

export function useUndoInPainting(session: PaintSession): void {
  useEffect(() => {
    const work = () => {
      workedIn = { session, projectSteps: store().historyFuture };
    };
    work();
    const unsubscribe = session.progress.subscribe(({ pixels }, before) => {
      if (pixels !== before.pixels) work();
    });
    return () => {
      unsubscribe();
      workedIn = undefined;
    };
  }, [session]);
}

/** Never reaches what the author doesn't see: answers false only where the painting isn't what he worked in last. */
export function stepInPainting(step: "undo" | "redo"): boolean {
  if (!workedIn || !isPaintingLatest()) return false;
  const { painting, progress, stepDone } = workedIn.session;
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
