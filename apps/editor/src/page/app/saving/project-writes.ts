import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { failureMessage } from "../../../bridge/failure-message";
import { useFrame } from "../../frame/frame-store";
import { useEditorStore } from "../../store/editor-store";
import { cancelRecoveryWrite, forgetRecoveryCopy, recoveryWorkEnded } from "./recovery-copy";
import { clearSaveFailure, reportSaveFailure } from "./save-failure";
import { sendProject } from "./send-project";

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
    await recoveryWorkEnded();
    const remark = await sendProject(bundle, (project) => window.halvane.saveProject(project, rootPath));
    forgetRecoveryCopy();
    // Edits made meanwhile stay unsaved.
    if (useEditorStore.getState().openedProject?.bundle === bundle) setSaved();
    addOutput("success", "Project saved.");
    if (remark) addOutput("info", remark);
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
  await recoveryWorkEnded();
}
