import type { SlicedWork } from "@halvane/shared/model/sliced-work";
import { useEditorStore } from "./editor-store";
import type { History } from "./history";
import { packSnapshot, unpackSnapshot } from "./history-snapshot";
import { runInSlices } from "./run-in-slices";

const QUIET_TIME_MS = 1000;

/**
 * Steps that changed a whole large map keep all of its cells. While the author does nothing, they are packed, except
 * for the next one in each direction, which is taken at once. Answers how to end this.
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
    // An edit begins a new history, which is packed in its turn.
    while (isCurrent() && !work.next().done) yield;
  }
}
