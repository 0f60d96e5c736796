import { createStore } from "zustand";

/** Applies an open dialog's unsaved input to the project. */
export interface DialogWork {
  /**
   * Does the same as the dialog's main button. Returns false if the project can't accept the input; the dialog then
   * stays open and says why.
   */
  apply(): boolean;
  /** Makes the same edit within the store's `dryRun`, and leaves the dialog unchanged. */
  dryRun?(): void;
}

const dialogs = new Set<DialogWork>();

/** Updated whenever the input in a dialog changes. */
export const dialogChanges = createStore<{ latest?: unknown }>(() => ({}));
export const notifyDialogChange = (latest?: unknown) => dialogChanges.setState({ latest });

/** Registers an open dialog. Returns a function that unregisters it. */
export function followDialog(dialog: DialogWork): () => void {
  dialogs.add(dialog);
  return () => {
    dialogs.delete(dialog);
    notifyDialogChange();
  };
}

/**
 * Applies the input of all open dialogs before an action that uses the project. Returns false if one of them can't be
 * applied.
 */
export const applyDialogs = (): boolean => [...dialogs].every((dialog) => dialog.apply());

export function dryRunDialogs(): void {
  for (const dialog of dialogs) dialog.dryRun?.();
}
