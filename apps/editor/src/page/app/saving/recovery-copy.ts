import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { create } from "zustand";
import { failureMessage } from "../../../bridge/failure-message";
import type { OpenedProject } from "../../../bridge/operations";
import { hasPaintedSheets } from "../../animation/paint/paint-session";
import { dialogChanges, dryRunDialogs } from "../../form/dialog-work";
import { useEditorStore } from "../../store/editor-store";
import { useWorkbench } from "../../workbench/workbench-store";
import {
  copyPaintedSheets,
  copyPaintedSheetsAtOnce,
  forgetCopiedSheets,
  isPaintingUncopied,
} from "./painted-sheets-copy";
import { hasRestored } from "./restored-changes";
import { sendAtOnce, sendProject } from "./send-project";

/** The debounce delay for recovery copies. */
export const RECOVERY_DELAY_MS = 900;
/** The maximum delay during continuous edits, so that a crash loses only the last few seconds of work. */
export const LONGEST_RECOVERY_DELAY_MS = 3000;
export const UNUSUALLY_LONG_MS = 20_000;

interface RecoveryCopy {
  /** The bundle that the recovery copy contains. */
  bundle: ProjectBundle | null;
  /** The reason why the last copy couldn't be written. */
  failure: string | null;
}

const NO_COPY: RecoveryCopy = { bundle: null, failure: null };

export const useRecoveryCopy = create<RecoveryCopy>()(() => NO_COPY);

let timer: ReturnType<typeof setTimeout> | undefined;
/** The latest time for the next copy, even if edits continue. */
let latestStart: number | undefined;
/** Whether another write follows the current one. */
let isWriteQueued = false;
/** The queue of writes. It continues after a failure. */
let work: Promise<void> = Promise.resolve();
const waitingDiscards = new Set<() => Promise<void>>();

/** Resolves when no recovery copy is being written or deleted. */
export const recoveryWorkEnded = (): Promise<void> => work;

/** Call it when a save has replaced the copy, or the project is closed. */
export function forgetRecoveryCopy(): void {
  useRecoveryCopy.setState(NO_COPY);
  rereadDialogs();
}

/** Reads the input of open dialogs again for the next copy, which is then based on the saved project. */
export function rereadDialogs(): void {
  latestWithDialogs = undefined;
}

export function cancelRecoveryWrite(): void {
  clearTimeout(timer);
}

let isSessionHeld = false;

function holdSessionEnd(): void {
  const isNeeded = unsecuredProject() !== null;
  if (isNeeded === isSessionHeld) return;
  isSessionHeld = isNeeded;
  window.halvane.holdSessionEnd(isNeeded).catch(() => {});
}

/** Debounces writing the recovery copy: restarts the delay if there is work that the copy lacks. */
export function scheduleRecoveryWrite(): void {
  cancelRecoveryWrite();
  holdSessionEnd();
  if (useEditorStore.getState().saving) return;
  if (!unsecuredProject()) {
    latestStart = undefined;
    deleteNeedlessCopy();
    work = work.then(clearFixedFailure);
    return;
  }
  const now = Date.now();
  latestStart ??= now + LONGEST_RECOVERY_DELAY_MS;
  timer = setTimeout(queueRecoveryWrite, Math.min(RECOVERY_DELAY_MS, Math.max(0, latestStart - now)));
}

/** Clears the error message once all work is saved, copied or discarded. */
function clearFixedFailure(): void {
  if (useRecoveryCopy.getState().failure !== null && !unsecuredProject())
    useRecoveryCopy.setState({ failure: null });
}

/** Deletes the recovery copy of dialog input that was discarded. Otherwise, that input would be offered again. */
function deleteNeedlessCopy(): void {
  const project = projectToSecure();
  if (!project || !useRecoveryCopy.getState().bundle) return;
  if (unsavedProject() || hasPaintedSheets(project.rootPath)) return;
  forgetRecoveryCopy();
  discardRecoveryCopy(project.rootPath);
}

/**
 * The open project with the input of open dialogs. Null while the recovery dialog is open, because the copy that it
 * offers must not be overwritten.
 */
export function projectToSecure(): OpenedProject | null {
  const { openedProject } = useEditorStore.getState();
  return openedProject && useWorkbench.getState().dialog !== "recovery" ? withDialogs(openedProject) : null;
}

let latestWithDialogs: { change: object; bundle: ProjectBundle; result: ProjectBundle } | undefined;

/** Returns the same bundle while neither the project nor the dialogs change. */
function withDialogs(project: OpenedProject): OpenedProject {
  const change = dialogChanges.getState();
  const { bundle } = project;
  if (latestWithDialogs?.change !== change || latestWithDialogs.bundle !== bundle) {
    const result = useEditorStore.getState().dryRun(dryRunDialogs) ?? bundle;
    latestWithDialogs = { change, bundle, result };
  }
  const { result } = latestWithDialogs;
  return result === bundle ? project : { ...project, bundle: result };
}

/** Whether the recovery copy has input of an open dialog that isn't in the project. */
export function isDialogInputCopied(): boolean {
  const { bundle, failure } = useRecoveryCopy.getState();
  return projectToSecure() !== useEditorStore.getState().openedProject && bundle !== null && !failure;
}

/** The open project, if it has unsaved changes. */
export function unsavedProject(): OpenedProject | null {
  const project = projectToSecure();
  return project && isUnsaved(project) ? project : null;
}

function isUnsaved({ bundle }: OpenedProject): boolean {
  const { dirty, openedProject } = useEditorStore.getState();
  return dirty || bundle !== openedProject?.bundle;
}

/** The open project, if it has work that is neither saved nor in the recovery copy. */
function unsecuredProject(): OpenedProject | null {
  const project = projectToSecure();
  return project && (isUncopied(project) || isPaintingUncopied(project.rootPath)) ? project : null;
}

function isUncopied(project: OpenedProject): boolean {
  return isUnsaved(project) && project.bundle !== useRecoveryCopy.getState().bundle;
}

function queueRecoveryWrite(): void {
  if (!unsecuredProject() || useEditorStore.getState().saving) return;
  latestStart = undefined;
  if (!isWriteQueued) work = work.then(writeLatest).then(holdSessionEnd);
  isWriteQueued = true;
}

async function writeLatest(): Promise<void> {
  isWriteQueued = false;
  const project = unsecuredProject();
  if (!project) return;
  try {
    if (isUncopied(project)) {
      await reportingDelay(sendRecoveryCopy(project));
      useRecoveryCopy.setState({ bundle: project.bundle });
    }
    await reportingDelay(copyPaintedSheets(project.rootPath));
    useRecoveryCopy.setState({ failure: null });
    // The author may have discarded these changes in the meantime.
    deleteNeedlessCopy();
  } catch (reason) {
    const failure = failureMessage(reason);
    if (failure !== useRecoveryCopy.getState().failure) {
      useEditorStore.getState().addOutput("error", `Recovery save failed: ${failure}`);
    }
    useRecoveryCopy.setState({ failure });
    cancelRecoveryWrite();
    timer = setTimeout(queueRecoveryWrite, LONGEST_RECOVERY_DELAY_MS);
  }
}

/**
 * Reports an error if writing takes too long. A hanging disk causes no error itself, and the author could work for
 * hours without any copy.
 */
export async function reportingDelay<Reply>(writing: Promise<Reply>): Promise<Reply> {
  const failure = "Writing is taking unusually long. The disk may be slow, unplugged or out of reach.";
  const silence = setTimeout(() => useRecoveryCopy.setState({ failure }), UNUSUALLY_LONG_MS);
  return writing.finally(() => clearTimeout(silence));
}

export function sendRecoveryCopy({ bundle, rootPath }: OpenedProject, wasLeft = false): Promise<void> {
  const isRestored = hasRestored();
  return sendProject(bundle, (project) =>
    window.halvane.writeRecovery(project, rootPath, wasLeft, isRestored),
  );
}

/**
 * Writes a recovery copy of the project, with its painted pixels, before another project opens. `rootPath` is its new
 * folder if it has moved.
 */
export function keepRecoveryCopy(left: OpenedProject, rootPath: string): void {
  const { addOutput, dirty } = useEditorStore.getState();
  const { projectName } = left.bundle.manifest;
  const writes = [
    copyPaintedSheetsAtOnce(left.rootPath, rootPath),
    dirty && sendRecoveryCopy({ ...left, rootPath }, true),
  ];
  const kept = Promise.all(writes).then(
    () => addOutput("info", `Unsaved changes to ${projectName} are kept until you open it again.`),
    (reason) =>
      addOutput("error", `Unsaved changes to ${projectName} could not be kept: ${failureMessage(reason)}`),
  );
  work = work.then(() => kept);
}

/**
 * Deletes the recovery copy after the author has agreed to lose the changes. If this fails, the copy is offered
 * again.
 */
export function discardRecoveryCopy(rootPath: string): void {
  forgetCopiedSheets();
  const discard = () => window.halvane.discardRecovery(rootPath);
  waitingDiscards.add(discard);
  work = work
    .then(discard)
    .catch(() => {})
    .finally(() => waitingDiscards.delete(discard));
}

/** Sends the waiting deletions before the page closes, because later requests wouldn't reach the host. */
export function discardAtOnce(): void {
  if (waitingDiscards.size > 0) sendAtOnce();
  for (const discard of waitingDiscards) discard().catch(() => {});
}
