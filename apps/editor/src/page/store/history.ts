import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { runSync } from "@halvane/shared/model/sliced-work";
import { countStep, isLastStep } from "@halvane/shared/model/step-count";
import {
  type HistorySnapshot,
  packSnapshot,
  restoreSnapshot,
  snapshotBytes,
  takeSnapshot,
} from "./history-snapshot";

/** The maximum number of undo steps, and of redo steps. */
export const HISTORY_LIMIT = 100;
/** Shifting a map of 2048 × 2048 cells stores 35 MB: a hundred such steps would crash the page. */
const KEPT_CELLS_LIMIT_BYTES = 500_000_000;

/**
 * One undo or redo step. It stores a whole bundle, but bundles share all records that an edit didn't change, so a
 * step only costs the memory of its changes. For large maps, most steps only store the differing cells. The next undo
 * step and the next redo step are stored in full, so that they take milliseconds.
 */
export interface HistoryEntry {
  snapshot: HistorySnapshot;
  label: string;
  /** When the edit was made and when it was undone, as values of the step counter. */
  done: number;
  undone?: number;
  groupKey?: string;
}

export interface History {
  historyPast: HistoryEntry[];
  historyFuture: HistoryEntry[];
  /** The group key of the last edit. If the next edit has the same key, both become one undo step. */
  lastHistoryGroupKey: string | null;
}

export const EMPTY_HISTORY: History = { historyPast: [], historyFuture: [], lastHistoryGroupKey: null };

export function recordEdit(
  history: History,
  before: ProjectBundle,
  label: string,
  groupKey?: string,
): History {
  const last = history.historyPast.at(-1);
  const joinsLastStep = last && groupKey && groupKey === history.lastHistoryGroupKey && isLastStep(last.done);
  // If the edit extends the last step, that step keeps its snapshot from before its first edit.
  const historyPast = joinsLastStep
    ? history.historyPast
    : withNext(
        history.historyPast,
        { snapshot: before, label, done: countStep(), ...(groupKey && { groupKey }) },
        before,
      );
  return { historyPast, historyFuture: [], lastHistoryGroupKey: groupKey || null };
}

/** Whether the project's last change was an undo or redo. */
export const isUndoOrRedo = ({ historyPast, historyFuture }: History): boolean =>
  historyFuture.length > 0 || historyPast.slice(-1).some(({ done }) => !isLastStep(done));

/** Adds a step. The previous last step is then stored as differences from the new step's bundle. */
function withNext(steps: HistoryEntry[], next: HistoryEntry, neighbor: ProjectBundle): HistoryEntry[] {
  const last = steps.at(-1);
  // Changed in place: the same step, stored in less memory.
  if (last) last.snapshot = takeSnapshot(last.snapshot, neighbor);
  return withinLimits([...steps, next]);
}

/** Drops the oldest steps beyond the limits. The newest step always stays, whatever its size. */
function withinLimits(steps: HistoryEntry[]): HistoryEntry[] {
  const newest = steps.slice(-HISTORY_LIMIT);
  if (stepsThatFit(newest) === newest.length) return newest;
  // Usually, `packHistory` has done this already, while the author was idle.
  for (const { snapshot } of newest.slice(0, -1)) runSync(packSnapshot(snapshot));
  return newest.slice(-stepsThatFit(newest));
}

function stepsThatFit(steps: readonly HistoryEntry[]): number {
  let bytes = 0;
  const tooLarge = steps.findLastIndex(({ snapshot }, index) => {
    bytes += snapshotBytes(snapshot);
    return bytes > KEPT_CELLS_LIMIT_BYTES && index < steps.length - 1;
  });
  return steps.length - 1 - tooLarge;
}

/** Returns the bundle to undo to and the history after it, or undefined if there is no step to undo. */
export function stepBack(history: History, current: ProjectBundle) {
  const entry = history.historyPast.at(-1);
  if (!entry) return undefined;
  const redo = { snapshot: current, label: entry.label, done: entry.done, undone: countStep() };
  return {
    bundle: restoreSnapshot(entry.snapshot, current),
    history: {
      historyPast: history.historyPast.slice(0, -1),
      historyFuture: withNext(history.historyFuture.toReversed(), redo, current).toReversed(),
      lastHistoryGroupKey: null,
    },
  };
}

export function stepForward(history: History, current: ProjectBundle) {
  const entry = history.historyFuture[0];
  if (!entry) return undefined;
  const undo = { snapshot: current, label: entry.label, done: entry.done };
  return {
    bundle: restoreSnapshot(entry.snapshot, current),
    history: {
      historyPast: withNext(history.historyPast, undo, current),
      historyFuture: history.historyFuture.slice(1),
      lastHistoryGroupKey: null,
    },
  };
}
