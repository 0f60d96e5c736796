import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { useFrame } from "../../frame/frame-store";
import { useEditorStore } from "../../store/editor-store";
import { failureMessage } from "./failure-message";
import { clearSaveFailure, reportSaveFailure } from "./save-failure";
import { sendProject } from "./send-project";

/** How long the project must rest before its recovery copy is written. */
export const RECOVERY_DELAY_MS = 900;

let recoveryTimer: ReturnType<typeof setTimeout> | undefined;
/** Recovery writes follow one another; the chain goes on after a failure. */
let recoveryWork: Promise<void> = Promise.resolve();
let saveWork: Promise<unknown> = Promise.resolve();

/** Saves the open project; false when it was not saved or a save is already under way. */
export async function save(): Promise<boolean> {
  const { openedProject, saving, setSaving } = useEditorStore.getState();
  // A save deletes the recovery copy that the author is being asked about.
  if (!openedProject || saving || useFrame.getState().dialog === "recovery") return false;
  cancelRecoveryWrite();
  setSaving(true);
  const work = writeProject(openedProject.rootPath, openedProject.bundle);
  saveWork = work;
  try {
    return await work;
  } finally {
    setSaving(false);
  }
}

async function writeProject(rootPath: string, bundle: ProjectBundle): Promise<boolean> {
  const { addOutput, setSaved } = useEditorStore.getState();
  try {
    await recoveryWork;
    await sendProject(bundle, (project) => window.halvane.saveProject(project, rootPath));
    // Edits made meanwhile stay unsaved.
    if (useEditorStore.getState().openedProject?.bundle === bundle) setSaved();
    addOutput("success", "Project saved.");
    clearSaveFailure();
    return true;
  } catch (failure) {
    const message = failureMessage(failure);
    addOutput("error", `Save failed: ${message}`);
    reportSaveFailure(message);
    return false;
  }
}

/** Resolves when nothing is being written, so that the next project can take the place of this one. */
export async function writesSettled(): Promise<void> {
  await saveWork;
  await recoveryWork;
}

export function cancelRecoveryWrite(): void {
  clearTimeout(recoveryTimer);
}

/** Starts the countdown to the recovery copy anew while there is something unsaved. */
export function scheduleRecoveryWrite(): void {
  cancelRecoveryWrite();
  if (needsRecoveryCopy()) recoveryTimer = setTimeout(queueRecoveryWrite, RECOVERY_DELAY_MS);
}

function needsRecoveryCopy(): boolean {
  const { openedProject, dirty, saving } = useEditorStore.getState();
  return openedProject !== null && dirty && !saving && useFrame.getState().dialog !== "recovery";
}

function queueRecoveryWrite() {
  const { openedProject } = useEditorStore.getState();
  if (!openedProject || !needsRecoveryCopy()) return;
  const { rootPath, bundle } = openedProject;
  recoveryWork = recoveryWork.then(async () => {
    if (useEditorStore.getState().openedProject?.rootPath !== rootPath) return;
    try {
      await sendProject(bundle, (project) => window.halvane.writeRecovery(project, rootPath));
    } catch (failure) {
      useEditorStore.getState().addOutput("error", `Recovery save failed: ${failureMessage(failure)}`);
    }
  });
}
