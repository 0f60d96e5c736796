import type { ProjectBundle } from "@halvane/shared/model/bundle";

/** Steps kept in each direction. */
export const HISTORY_LIMIT = 100;

/**
 * One step back or forward. It holds a whole bundle, but bundles share every record that an edit
 * left alone, so a step costs only what changed.
 */
export interface HistoryEntry {
  bundle: ProjectBundle;
  label: string;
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
  const joinsLastStep = Boolean(groupKey) && groupKey === history.lastHistoryGroupKey;
  const entry: HistoryEntry = groupKey ? { bundle: before, label, groupKey } : { bundle: before, label };
  return {
    historyPast: joinsLastStep ? history.historyPast : [...history.historyPast, entry].slice(-HISTORY_LIMIT),
    historyFuture: [],
    lastHistoryGroupKey: groupKey || null,
  };
}

/** The bundle of the last step and the history after going there; nothing when there is no step. */
export function stepBack(history: History, current: ProjectBundle) {
  const entry = history.historyPast.at(-1);
  if (!entry) return undefined;
  const redo: HistoryEntry = { bundle: current, label: entry.label };
  return {
    bundle: entry.bundle,
    history: {
      historyPast: history.historyPast.slice(0, -1),
      historyFuture: [redo, ...history.historyFuture].slice(0, HISTORY_LIMIT),
      lastHistoryGroupKey: null,
    },
  };
}

export function stepForward(history: History, current: ProjectBundle) {
  const entry = history.historyFuture[0];
  if (!entry) return undefined;
  const undo: HistoryEntry = { bundle: current, label: entry.label };
  return {
    bundle: entry.bundle,
    history: {
      historyPast: [...history.historyPast, undo].slice(-HISTORY_LIMIT),
      historyFuture: history.historyFuture.slice(1),
      lastHistoryGroupKey: null,
    },
  };
}
