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

/** Steps kept in each direction. */
export const HISTORY_LIMIT = 100;
/** Shifting a map of 2048 × 2048 cells keeps 35 MB: a hundred such steps would end the page. */
const KEPT_CELLS_LIMIT_BYTES = 500_000_000;

/**
 * One step back or forward. It leads to a whole bundle, but bundles share every record that an edit
 * left alone, so a step costs only what changed. The next step in each direction keeps its bundle as it was, so that
 * taking it is a matter of milliseconds; those behind it keep of large maps what differs from the step before them.
 */
export interface HistoryEntry {
  snapshot: HistorySnapshot;
  label: string;
  /** When it was done, and taken back, in the author's steps. */
  done: number;
  undone?: number;
  groupKey?: string;
}

export interface History {
  historyPast: HistoryEntry[];
  historyFuture: HistoryEntry[];
  /** The group key of the last edit: the next edit with the same one joins its step. */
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
  // A step that goes on still leads back to where it began.
  const historyPast = joinsLastStep
    ? history.historyPast
    : withNext(
        history.historyPast,
        { snapshot: before, label, done: countStep(), ...(groupKey && { groupKey }) },
        before,
      );
  return { historyPast, historyFuture: [], lastHistoryGroupKey: groupKey || null };
}

/** The step that was the next one so far falls behind the new one, whose bundle it follows. */
function withNext(steps: HistoryEntry[], next: HistoryEntry, neighbour: ProjectBundle): HistoryEntry[] {
  const last = steps.at(-1);
  // In place: the step stays the same, only its form changes.
  if (last) last.snapshot = takeSnapshot(last.snapshot, neighbour);
  return withinLimits([...steps, next]);
}

/** The newest steps; the last one stays, however large it is. */
function withinLimits(steps: HistoryEntry[]): HistoryEntry[] {
  const newest = steps.slice(-HISTORY_LIMIT);
  if (stepsThatFit(newest) === newest.length) return newest;
  // Usually that is done while the author rests.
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

/** The bundle of the last step and the history after going there; nothing when there is no step. */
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
