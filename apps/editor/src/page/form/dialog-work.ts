import { createStore } from "zustand";

/** How a dialog hands over what was typed and chosen in it. */
export interface DialogWork {
  /** As its main button does. False where the project can't take it: the dialog then stays and says why. */
  apply(): boolean;
  /** Makes the same edit of the project, and nothing else: the author notices nothing. */
  rehearse?(): void;
}

const dialogs = new Set<DialogWork>();

/** Changes whenever the work in a dialog does. */
export const dialogChanges = createStore<{ latest?: unknown }>(() => ({}));
export const tellDialogChange = (latest?: unknown) => dialogChanges.setState({ latest });

/** Answers what ends it. */
export function followDialog(dialog: DialogWork): () => void {
  dialogs.add(dialog);
  return () => {
    dialogs.delete(dialog);
    tellDialogChange();
  };
}

/** For whatever takes the project as it is: first it gets what stands in dialogs. False where one can't hand it over. */
export const applyDialogs = (): boolean => [...dialogs].every((dialog) => dialog.apply());

export function rehearseDialogs(): void {
  for (const dialog of dialogs) dialog.rehearse?.();
}
