import type { OpenedProject } from "../../../bridge/operations";
import { cancelUnsentSheetSaves } from "../../animation/paint/write-sheet";
import { applyDialogs } from "../../form/dialog-work";
import { finishTyping } from "../../form/finish-typing";
import { mayAutosave } from "./autosave-and-recovery";
import { copyPaintedSheetsAtOnce, isPaintingUncopied } from "./painted-sheets-copy";
import { bundleBeingSaved, sendSave } from "./project-writes";
import {
  discardAtOnce,
  projectToSecure,
  sendRecoveryCopy,
  unsavedProject,
  useRecoveryCopy,
} from "./recovery-copy";
import { sendAtOnce } from "./send-project";

/**
 * Handles `beforeunload`, when the window closes or reloads. Requests sent before this function returns still reach
 * the host, but no reply arrives. The author is only asked if work would be lost: the disk has refused the recovery
 * copy, or the project can't accept a dialog's input.
 */
export function handleBeforeUnload(event: BeforeUnloadEvent): void {
  const focused = document.activeElement as HTMLElement | null;
  // Checked first, because finishing a text counts as an edit, and would release work from before a long sleep.
  const maySave = mayAutosave();
  finishTyping();
  const isTaken = applyDialogs();
  discardAtOnce();
  const project = unsavedProject();
  const isSecure = project === null || secure(project);
  if (!securePainting() || !isSecure || !isTaken) {
    event.preventDefault();
    // Runs after the author has answered the browser's question. If the author stays, typing continues in the same
    // field.
    setTimeout(() => focused?.focus());
  } else if (project && maySave) {
    // Replaces the next autosave. If it fails, the recovery copy is offered at the next start.
    sendSave(project, true).catch(() => {});
  }
  sendAtOnce();
}

function securePainting(): boolean {
  cancelUnsentSheetSaves();
  const project = projectToSecure();
  if (!project || !isPaintingUncopied(project.rootPath)) return true;
  copyPaintedSheetsAtOnce(project.rootPath).catch(() => {});
  return useRecoveryCopy.getState().failure === null;
}

/** Sends a recovery copy. Returns false if the last one failed, because this one will probably fail too. */
function secure(project: OpenedProject): boolean {
  const copy = useRecoveryCopy.getState();
  // A save in progress will delete the existing copy, so that copy doesn't count.
  const isCopied = project.bundle === copy.bundle && !bundleBeingSaved();
  // Sent even if it is already copied: another editor's save may have deleted the copy while this computer slept.
  sendRecoveryCopy(project).catch(() => {});
  return isCopied || copy.failure === null;
}
