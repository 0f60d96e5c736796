import type { OpenedProject } from "../../../bridge/operations";
import { sendNoMoreSheets } from "../../animation/paint/write-sheet";
import { applyDialogs } from "../../form/dialog-work";
import { finishTyping } from "../../form/finish-typing";
import { copyPaintedSheetsAtOnce, isPaintingUncopied } from "./painted-sheets-copy";
import { bundleBeingSaved, isSaveWaiting, sendSave } from "./project-writes";
import {
  discardAtOnce,
  projectToSecure,
  sendRecoveryCopy,
  unsavedProject,
  useRecoveryCopy,
} from "./recovery-copy";
import { sendAtOnce } from "./send-project";

/**
 * The window closes or loads its page anew. What is asked of the host before this returns still reaches it;
 * no answer does. The author is asked only when work would be lost: the disk has refused the copy, or the project what
 * stands in a dialog.
 */
export function secureWorkOnLeaving(event: BeforeUnloadEvent): void {
  const focused = document.activeElement as HTMLElement | null;
  finishTyping();
  const isTaken = applyDialogs();
  discardAtOnce();
  const project = unsavedProject();
  const isSecure = project === null || secure(project);
  if (!securePainting() || !isSecure || !isTaken) {
    event.preventDefault();
    // Once the question is answered: whoever stays writes on.
    setTimeout(() => focused?.focus());
  }
  sendAtOnce();
}

function securePainting(): boolean {
  sendNoMoreSheets();
  const project = projectToSecure();
  if (!project || !isPaintingUncopied(project.rootPath)) return true;
  copyPaintedSheetsAtOnce(project.rootPath).catch(() => {});
  return useRecoveryCopy.getState().failure === null;
}

/** False when the disk has refused this work before, and probably does again. */
function secure(project: OpenedProject): boolean {
  const copy = useRecoveryCopy.getState();
  const isBeingSaved = project.bundle === bundleBeingSaved() || isSaveWaiting();
  // A save under way deletes the copy that is there.
  const isCopied = project.bundle === copy.bundle && !bundleBeingSaved();
  // Also when it is copied: another editor may have taken the copy over while this computer slept.
  sendRecoveryCopy(project).catch(() => {});
  // A save that still waits would never be sent.
  if (isBeingSaved) sendSave(project).catch(() => {});
  return isCopied || copy.failure === null;
}
