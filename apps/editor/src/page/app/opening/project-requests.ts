import type { ProjectCreationOptions } from "@halvane/shared/model/project-options";
import { summarizeList } from "@halvane/shared/text/listed";
import { create } from "zustand";
import { failureMessage } from "../../../bridge/failure-message";
import type { OpenedProject } from "../../../bridge/operations";
import { dropPaintings, hasPaintedSheets } from "../../animation/paint/paint-session";
import { namesOfPaintedSheets } from "../../animation/paint/painting-is-saved";
import { ask } from "../../form/ask";
import { applyDialogs } from "../../form/dialog-work";
import { finishTyping } from "../../form/finish-typing";
import { useMapPlaces } from "../../map/view/map-places";
import { prepareProject } from "../../store/check-project";
import { useEditorStore } from "../../store/editor-store";
import { useWorkbench } from "../../workbench/workbench-store";
import { noteMissingBackup } from "../saving/missing-backup";
import { forgetOthersChanges, showOthersNotice } from "../saving/others-changes";
import { forgetCopiedSheets } from "../saving/painted-sheets-copy";
import { savesEnded, writesSettled } from "../saving/project-writes";
import {
  discardRecoveryCopy,
  forgetRecoveryCopy,
  keepRecoveryCopy,
  projectToSecure,
  recoveryWorkEnded,
} from "../saving/recovery-copy";
import { clearSaveFailure } from "../saving/save-failure";
import { forgetSentProject, startSendingFrom } from "../saving/send-project";
import { loadFirstTiles } from "./first-view";
import { lastMapOf, lastPlaceOf } from "./last-map";
import { openWithStreamedCells } from "./open-with-streamed-cells";
import {
  type ArrivingProject,
  discardPreloadedProject,
  isSlowToRead,
  openProjectPath,
  preloadProject,
} from "./preloaded-project";

interface ProjectRequests {
  /** The current request. Only one can run at a time. */
  busy: "open" | "create" | "sample" | null;
  error: string;
}

export const useProjectRequests = create<ProjectRequests>()(() => ({ busy: null, error: "" }));

export const clearRequestError = () => useProjectRequests.setState({ error: "" });

/** Opens another project. Asks first if there is unsaved work. */
export async function openOtherProject(): Promise<boolean> {
  await savesEnded();
  const discards = hasUnsavedWork();
  if (discards && !agreesToLoseWork(await questionBeforeOpening())) return false;
  return openFromRequest(
    "open",
    () => openWithStreamedCells((opening) => window.halvane.openProjectDialog(opening)),
    discards,
  );
}

async function questionBeforeOpening(): Promise<string> {
  const { rootPath } = useEditorStore.getState().openedProject!;
  return (await window.halvane.canContinueElsewhere(rootPath))
    ? "This project can't be saved where you opened it. To keep unsaved changes, open the project where it is now, or a copy of it. If you open any other project, the changes are lost."
    : "Open another project and discard unsaved changes?";
}

export function hasUnsavedWork(): boolean {
  const { openedProject, dirty } = useEditorStore.getState();
  return openedProject !== null && (dirty || hasPaintedSheets(openedProject.rootPath));
}

function agreesToLoseWork(question: string): boolean {
  // Mentions unsaved pixels separately, because saving the project doesn't save them.
  const { openedProject } = useEditorStore.getState();
  const painted = openedProject && namesOfPaintedSheets(openedProject);
  const pixels = painted
    ? `\n\nYou have painted pixels on ${painted} that are not saved yet. "Save sheet" saves them.`
    : "";
  return ask(question + pixels);
}

/** Preloads the most recent project when the editor starts, because the author will probably continue with it. */
export async function preloadLatestProject(): Promise<void> {
  const [latest] = await window.halvane.getRecentProjects().catch(() => []);
  const isFree = !useProjectRequests.getState().busy && !useEditorStore.getState().openedProject;
  if (latest && isFree && !isSlowToRead(latest.path)) preloadProject(latest.path);
}

export function openRecentProject(path: string): Promise<boolean> {
  return openFromRequest("open", () => openProjectPath(path));
}

export function createProject(parentFolder: string, options: ProjectCreationOptions): Promise<boolean> {
  return openFromRequest("create", () => window.halvane.createProject(parentFolder, options));
}

let choosingSampleFolder = false;

/** Asks for a folder, and then creates the sample project there. */
export async function createSampleProject(): Promise<boolean> {
  if (choosingSampleFolder) return false;
  choosingSampleFolder = true;
  try {
    const folder = await window.halvane.chooseFolder("Choose where to create the sample project");
    return folder ? openFromRequest("sample", () => window.halvane.createSampleProject(folder)) : false;
  } catch (failure) {
    reportError(failure);
    return false;
  } finally {
    choosingSampleFolder = false;
  }
}

/**
 * Runs a request and shows the project that it returns. Returns false if there is none. With `discardsChanges`,
 * unsaved changes are discarded, but only once the new project has loaded.
 */
async function openFromRequest(
  kind: NonNullable<ProjectRequests["busy"]>,
  request: () => Promise<ArrivingProject | null>,
  discardsChanges = false,
): Promise<boolean> {
  if (useProjectRequests.getState().busy) return false;
  useProjectRequests.setState({ busy: kind, error: "" });
  try {
    // Waits until the recovery copy of discarded changes is deleted. Otherwise, reopening their project would offer
    // them again.
    await recoveryWorkEnded();
    const arriving = await request();
    if (!arriving) return false;
    const { cells, tiles, ...answer } = arriving;
    const tilesLoaded = loadFirstTiles(answer, tiles);
    const project = { ...answer, bundle: await prepareProject(answer.bundle, true, await cells) };
    await tilesLoaded;
    // A save of the previous project must finish first, because it updates the store.
    await writesSettled();
    showProject(secureUnsavedChanges(project, discardsChanges));
    return true;
  } catch (failure) {
    reportError(failure);
    return false;
  } finally {
    useProjectRequests.setState({ busy: null });
  }
}

function reportError(failure: unknown) {
  const error = failureMessage(failure, "Could not open the project.");
  useProjectRequests.setState({ error });
  useEditorStore.getState().addOutput("error", error);
}

/**
 * Writes a recovery copy of the previous project's unsaved changes, unless the author has agreed to lose them. If the
 * next project is the same one in a new folder, the changes are kept in any case.
 */
function secureUnsavedChanges(next: OpenedProject, discardsChanges: boolean): OpenedProject {
  finishTyping();
  applyDialogs();
  const left = projectToSecure();
  if (!left || !hasUnsavedWork()) return next;
  const { rootPath } = left;
  const holdsProject = useEditorStore.getState().dirty;
  const hasMoved = next.moved?.from === rootPath;
  const discards = discardsChanges && !hasMoved;
  if (discards) discardRecoveryCopy(rootPath);
  else keepRecoveryCopy(left, hasMoved ? next.rootPath : rootPath);
  if (rootPath !== next.rootPath && !hasMoved) return next;
  const others = next.recovery?.others ?? 0;
  const savedSince = next.moved?.hasChanged ?? false;
  const recovery = { writtenAt: new Date().toISOString(), savedSince, others, holdsProject };
  return { ...next, recoveryAvailable: !discards, recovery };
}

function showProject(project: OpenedProject) {
  const { openedProject, loadProject, setMap, closeTab } = useEditorStore.getState();
  const { startWorkbench, offerRecovery } = useWorkbench.getState();
  if (openedProject) dropPaintings(openedProject.rootPath);
  else startWorkbench();
  offerRecovery(project.recoveryAvailable);
  discardPreloadedProject();
  startSendingFrom(project);
  clearSaveFailure();
  forgetOthersChanges();
  noteMissingBackup(undefined);
  forgetRecoveryCopy();
  forgetCopiedSheets();
  const lastMap = lastMapOf(project);
  const lastPlace = lastPlaceOf(project);
  loadProject(project);
  if (lastMap && lastPlace) useMapPlaces.setState({ [lastMap]: lastPlace });
  reportUnlistedFiles(project);
  const { activeMapId, activeTabId } = useEditorStore.getState();
  if (!lastMap || lastMap === activeMapId) return;
  setMap(lastMap);
  if (activeTabId) closeTab(activeTabId);
}

/** Matches the paths of backups on all systems. */
const BACKUP_FOLDER = /[\\/]\.halvane[\\/]backups[\\/][^\\/]+$/;

/**
 * Reports that the project is a backup, unsaved changes from elsewhere, and differences between the project folder and
 * the project's index.
 */
function reportUnlistedFiles({
  rootPath,
  othersAreAtWork,
  lacksOwnWork,
  missingMaps,
  unnamedMaps,
  copiedFiles,
  hasCopiedSettings,
}: OpenedProject): void {
  const tell = (message: string) => useEditorStore.getState().addOutput("info", message);
  // A backup has the project's name, so authors could go on in the wrong one.
  if (BACKUP_FOLDER.test(rootPath)) {
    showOthersNotice(
      "This is a backup, not your current project. To continue with this version, copy the backup's folder to another place and open the copy.",
    );
  }
  if (othersAreAtWork) {
    showOthersNotice(
      "This project has unsaved changes in another window or on another computer. You can both continue. If nobody can save them there, you can restore them here after a week at the latest.",
    );
  }
  if (lacksOwnWork) {
    showOthersNotice(
      "Another program has changed work that you had saved. If anything is missing, look for it in the latest backups in .halvane/backups, also on the other computer.",
    );
  }
  if (missingMaps) {
    tell(
      `Map files missing from the project folder: ${missingMaps.join(", ")}. A cloud service may still be downloading them. If not, look for them in a backup.`,
    );
  }
  if (unnamedMaps) {
    tell(
      `Map files not in use: ${unnamedMaps.join(", ")}. Either the maps were deleted, or the files are damaged, renamed or from a newer version. To use a deleted map again, move its file out of the folder, save, move the file back, then open the project again.`,
    );
  }
  if (copiedFiles) {
    // Copies of the index appear whenever two people add maps. They only matter if they have other project settings,
    // because maps are found without the index.
    const show =
      hasCopiedSettings || copiedFiles.some((file) => file.includes("/")) ? showOthersNotice : tell;
    show(
      `Not in use: ${summarizeList(copiedFiles)}. Cloud sync creates such copies when two computers change the same file. If nothing is missing in the project, delete them. To use a copy instead of the original, close the project, move the original file to another folder, then give the copy its name.`,
    );
  }
}

export async function goToWelcome(): Promise<void> {
  await savesEnded();
  const { openedProject, closeProject } = useEditorStore.getState();
  if (hasUnsavedWork() && !agreesToLoseWork("Close this project and discard unsaved changes?")) return;
  const left = hasUnsavedWork() ? projectToSecure() : null;
  if (openedProject) dropPaintings(openedProject.rootPath);
  closeProject();
  forgetSentProject();
  forgetRecoveryCopy();
  if (left) discardRecoveryCopy(left.rootPath);
}
