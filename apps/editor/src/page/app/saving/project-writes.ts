import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { failureMessage } from "../../../bridge/failure-message";
import { FOLDER_IN_QUESTION, type OpenedProject, type SaveNotes } from "../../../bridge/operations";
import { namesOfPaintedSheets } from "../../animation/paint/painting-is-saved";
import { sheetSavesEnded } from "../../animation/paint/write-sheet";
import { ask } from "../../form/ask";
import { useEditorStore } from "../../store/editor-store";
import { useWorkbench } from "../../workbench/workbench-store";
import { noteMissingBackup } from "./missing-backup";
import { reportOthersChanges, showOthersNotice } from "./others-changes";
import {
  cancelRecoveryWrite,
  forgetRecoveryCopy,
  isDialogInputCopied,
  recoveryWorkEnded,
  reportingDelay,
  rereadDialogs,
} from "./recovery-copy";
import { hasRestored } from "./restored-changes";
import { clearSaveFailure, reportSaveFailure, useSaveFailure } from "./save-failure";
import { sendProject } from "./send-project";

const FOLDER_QUESTION =
  "Is this still the folder you opened? It may be another copy of the project, for example on another USB stick, and saving would mix the two.";

let saveWork: Promise<unknown> = Promise.resolve();
/** The bundle that is being saved. */
let savedBundle: ProjectBundle | undefined;
/** The next save, which waits for the current one. */
let nextSave: Promise<boolean> | undefined;

export const bundleBeingSaved = (): ProjectBundle | undefined => savedBundle;

/**
 * Saves the open project. Returns false if it couldn't be saved. If a save is already in progress, another one
 * follows for later changes, and all callers share it.
 */
export function save(): Promise<boolean> {
  const { openedProject, saving } = useEditorStore.getState();
  if (!saving) return saveOpenProject();
  if (!nextSave) {
    nextSave = saveRest(saveWork, openedProject?.rootPath);
    saveWork = nextSave;
  }
  return nextSave;
}

/**
 * Saves at the author's request. If the host can't tell whether this is still the same folder, the author is asked.
 */
export async function saveAsAsked(): Promise<boolean> {
  if (await save()) return true;
  const { openedProject } = useEditorStore.getState();
  const isInQuestion = useSaveFailure.getState().message?.includes(FOLDER_IN_QUESTION);
  if (!openedProject || !isInQuestion) return false;
  const { rootPath } = openedProject;
  if (!ask(`${rootPath}\n\n${FOLDER_QUESTION}`)) return false;
  await window.halvane.confirmFolder(rootPath);
  return save();
}

async function saveRest(saveUnderWay: Promise<unknown>, rootPath: string | undefined): Promise<boolean> {
  await saveUnderWay;
  nextSave = undefined;
  const { openedProject, dirty } = useEditorStore.getState();
  if (openedProject?.rootPath !== rootPath) return false;
  return !dirty || saveOpenProject();
}

async function saveOpenProject(): Promise<boolean> {
  const { openedProject } = useEditorStore.getState();
  // A save would delete the recovery copy that the open dialog offers.
  if (!openedProject || useWorkbench.getState().dialog === "recovery") return false;
  return withoutSaves(() => writeProject(openedProject));
}

/** Runs a write of the whole project as if it were a save: no other save can start, and no other project can open. */
export async function withoutSaves<Result>(write: () => Promise<Result>): Promise<Result> {
  const { setSaving } = useEditorStore.getState();
  cancelRecoveryWrite();
  setSaving(true);
  const work = write();
  saveWork = work;
  try {
    return await work;
  } finally {
    setSaving(false);
  }
}

export function sendSave(
  { rootPath, bundle }: OpenedProject,
  isClosing = false,
  keepsCopy = false,
): Promise<SaveNotes> {
  const isRestored = hasRestored();
  return sendProject(bundle, (project) =>
    window.halvane.saveProject(project, rootPath, isRestored, isClosing, keepsCopy),
  );
}

async function writeProject(project: OpenedProject): Promise<boolean> {
  const { addOutput, setSaved } = useEditorStore.getState();
  savedBundle = project.bundle;
  try {
    await recoveryWorkEnded();
    // Otherwise, a crash before the next copy would lose all text typed in an open dialog.
    const keepsCopy = isDialogInputCopied();
    const { news, replaced, withoutBackup } = await reportingDelay(sendSave(project, false, keepsCopy));
    if (keepsCopy) rereadDialogs();
    else forgetRecoveryCopy();
    // If the project was edited during the save, it stays dirty.
    if (useEditorStore.getState().openedProject?.bundle === project.bundle) setSaved();
    if (withoutBackup) addOutput("error", withoutBackup);
    else addOutput("success", "Project saved.");
    noteMissingBackup(withoutBackup);
    if (news) reportOthersChanges(news);
    if (replaced) showOthersNotice(replaced);
    const painted = namesOfPaintedSheets(project);
    if (painted) {
      const remedy = 'To save them, press "Save sheet" in the Sprite & Animation Studio.';
      addOutput("info", `Your painted pixels on ${painted} are not saved yet. ${remedy}`);
    }
    clearSaveFailure();
    return true;
  } catch (failure) {
    const message = failureMessage(failure);
    addOutput("error", `Save failed: ${message}`);
    reportSaveFailure(message);
    return false;
  } finally {
    savedBundle = undefined;
  }
}

/** Resolves when no save is in progress. Only then is it certain which changes are unsaved. */
export async function savesEnded(): Promise<void> {
  await saveWork;
  await sheetSavesEnded();
}

/** Resolves when all saves and recovery copies are written, so that another project can be opened. */
export async function writesSettled(): Promise<void> {
  await savesEnded();
  await recoveryWorkEnded();
}
