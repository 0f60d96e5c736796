import type { SlicedWork } from "@halvane/shared/model/sliced-work";
import { useEditorStore } from "./editor-store";
import type { History } from "./history";
import { packSnapshot, unpackSnapshot } from "./history-snapshot";
import { runInSlices } from "./run-in-slices";

const QUIET_TIME_MS = 1000;

/**
 * Compresses the undo history while the author is idle, because each step that changed a whole large map stores all
 * of its cells. The next undo step and the next redo step stay uncompressed, so that they are immediate. Returns a
 * function that stops the compression.
 */
export function packHistory(): () => void {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const unsubscribe = useEditorStore.subscribe(({ historyPast, historyFuture }, before) => {
    if (historyPast === before.historyPast && historyFuture === before.historyFuture) return;
    clearTimeout(timer);
    timer = setTimeout(() => void runInSlices(packFarSteps({ historyPast, historyFuture })), QUIET_TIME_MS);
  });
  return () => {
    unsubscribe();
    clearTimeout(timer);
  };
}

type Steppable = Pick<History, "historyPast" | "historyFuture">;

function* packFarSteps({ historyPast, historyFuture }: Steppable): SlicedWork<void> {
  const isCurrent = () => useEditorStore.getState().historyPast === historyPast;
  const next = [historyPast.at(-1), historyFuture[0]];
  for (const entry of [...historyPast, ...historyFuture]) {
    const work = next.includes(entry) ? unpackSnapshot(entry.snapshot) : packSnapshot(entry.snapshot);
    // Stops after an edit: the edit has created a new history, which has its own run.
    while (isCurrent() && !work.next().done) yield;
  }
}
