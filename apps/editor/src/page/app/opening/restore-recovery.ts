import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { failureMessage } from "../../../bridge/failure-message";
import type { OpenedProject, PaintedSheet, PaintedSquare } from "../../../bridge/operations";
import {
  hasPaintedSheets,
  hasUnsavedPixels,
  paintingKey,
  restoreSession,
} from "../../animation/paint/paint-session";
import { conflictsNote } from "../../animation/paint/write-sheet";
import { assetImage } from "../../images/asset-image";
import { prepareProject } from "../../store/check-project";
import { useEditorStore } from "../../store/editor-store";
import { noteCopiedSheet } from "../saving/painted-sheets-copy";
import { recoveryWorkEnded } from "../saving/recovery-copy";
import { RESTORE_STEP } from "../saving/restored-changes";

export interface Restored {
  /** One sentence for each item that couldn't be restored. */
  losses: string[];
  /** What the author should know about the restored items. */
  notes: string[];
}

/**
 * Restores unsaved work into the open project. Throws if the project in the recovery copy can't be read, but restores
 * painted pixels anyway. `onShare` receives the progress, from 0 to 1.
 */
export async function restoreRecovery(
  { rootPath, recovery }: OpenedProject,
  onShare: (share: number) => void,
): Promise<Restored> {
  const isOpen = () => useEditorStore.getState().openedProject?.rootPath === rootPath;
  const { replaceBundle, addOutput } = useEditorStore.getState();
  const restored: Restored = { losses: [], notes: [] };
  await recoveryWorkEnded();
  let failure: unknown;
  if (recovery?.holdsProject !== false) {
    try {
      const bundle = await prepareProject(await window.halvane.restoreRecovery(rootPath), false);
      if (!isOpen()) return restored;
      replaceBundle(bundle, RESTORE_STEP);
    } catch (reason) {
      failure = reason;
    }
  }
  for await (const [sheet, squares] of paintedSheetsIn(rootPath, restored.losses, onShare)) {
    if (!isOpen()) return restored;
    await restorePaintedSheet(rootPath, sheet, squares, restored);
  }
  if (!isOpen()) return restored;
  if (!failure) addOutput("success", "Recovery data restored.");
  if (failure) throw hasPaintedSheets(rootPath) ? withPaintingKept(failure) : failure;
  for (const loss of restored.losses) addOutput("error", `Not restored: ${loss}`);
  for (const note of restored.notes) addOutput("info", note);
  return restored;
}

const withPaintingKept = (failure: unknown) =>
  new Error(
    `${failureMessage(failure)} Your painting is restored anyway, and stays if you discard the rest.`,
  );

/** Yields the sheets one by one, to save memory. A large sheet arrives in several replies. */
async function* paintedSheetsIn(
  rootPath: string,
  losses: string[],
  onShare: (share: number) => void,
): AsyncGenerator<[PaintedSheet, PaintedSquare[]]> {
  let squares: PaintedSquare[] = [];
  for (let first = 0, count = 1; first < count; ) {
    const rest = await window.halvane.restoreRecoveredPixels(rootPath, first);
    losses.push(...rest.losses.filter((loss) => !losses.includes(loss)));
    for (const square of rest.squares) {
      const sheet = squares[0]?.sheet;
      if (sheet && sheet.path !== square.sheet.path) {
        yield [sheet, squares];
        squares = [];
      }
      squares.push(square);
    }
    ({ next: first, count } = rest);
    if (count > 0) onShare(first / count);
  }
  if (squares[0]) yield [squares[0].sheet, squares];
}

async function restorePaintedSheet(
  rootPath: string,
  sheet: PaintedSheet,
  squares: readonly PaintedSquare[],
  { losses, notes }: Restored,
): Promise<void> {
  const { path } = sheet;
  const { openedProject, addOutput } = useEditorStore.getState();
  try {
    const picture = await pictureOf(sheet, openedProject!.bundle);
    const key = paintingKey(rootPath, path);
    const { session, conflicts } = restoreSession(key, picture, squares);
    noteCopiedSheet(path, session);
    // If no pixels are unsaved, the editor was killed just after the sheet was saved, so there is nothing to report.
    if (hasUnsavedPixels(key))
      addOutput("info", `Your painting on ${path} is restored. Press "Save sheet" there to keep it.`);
    if (conflicts > 0) notes.push(`${path} has been changed since. ${conflictsNote(conflicts)}`);
  } catch (reason) {
    losses.push(`Your painting on ${path}: ${failureMessage(reason)}`);
  }
}

async function pictureOf({ path, width, height }: PaintedSheet, { assets }: ProjectBundle) {
  const asset = assets.find((candidate) => candidate.path === path);
  if (!asset) throw new Error("the project no longer has this sheet.");
  const picture = await assetImage(asset);
  const { naturalWidth, naturalHeight } = picture.image;
  if (naturalWidth === width && naturalHeight === height) return picture;
  throw new Error("the size of the sheet has changed.");
}
