import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { failureMessage } from "../../../bridge/failure-message";
import type { OpenedProject, PaintedSheet, PaintedSquare } from "../../../bridge/operations";
import {
  hasPaintedSheets,
  hasUnsavedPixels,
  paintingKey,
  restoreSession,
} from "../../animation/paint/paint-session";
import { assetImage } from "../../images/asset-image";
import { prepareProject } from "../../store/check-project";
import { useEditorStore } from "../../store/editor-store";
import { noteCopiedSheet } from "../saving/painted-sheets-copy";
import { recoveryWorkEnded } from "../saving/recovery-copy";

/**
 * Brings unsaved work back into the open project and answers a sentence for each thing that was damaged. Fails when the
 * project in the copy can't be read; painted pixels are there again all the same.
 */
export async function restoreRecovery({ rootPath, recovery }: OpenedProject): Promise<string[]> {
  const isOpen = () => useEditorStore.getState().openedProject?.rootPath === rootPath;
  const { replaceBundle, addOutput } = useEditorStore.getState();
  await recoveryWorkEnded();
  let failure: unknown;
  if (recovery?.holdsProject !== false) {
    try {
      const bundle = await prepareProject(await window.halvane.restoreRecovery(rootPath), false);
      if (!isOpen()) return [];
      replaceBundle(bundle, "Restore crash recovery");
    } catch (reason) {
      failure = reason;
    }
  }
  const { squares, losses } = await window.halvane.restoreRecoveryRest(rootPath);
  if (!isOpen()) return [];
  if (!failure) addOutput("success", "Recovery data restored.");
  losses.push(...(await restorePaintedSheets(rootPath, squares)));
  if (failure) throw hasPaintedSheets(rootPath) ? withPaintingKept(failure) : failure;
  for (const loss of losses) addOutput("error", `Damaged in the recovery copy: ${loss}`);
  return losses;
}

const withPaintingKept = (failure: unknown) =>
  new Error(
    `${failureMessage(failure)} What you painted is back all the same, and stays when you discard the rest.`,
  );

async function restorePaintedSheets(rootPath: string, squares: readonly PaintedSquare[]): Promise<string[]> {
  const sheets = new Map(squares.map(({ sheet }) => [sheet.path, sheet]));
  const losses: string[] = [];
  for (const sheet of sheets.values()) {
    const { path } = sheet;
    try {
      const { openedProject, addOutput } = useEditorStore.getState();
      if (openedProject?.rootPath !== rootPath) return losses;
      const picture = await pictureOf(sheet, openedProject.bundle);
      const painted = squares.filter((square) => square.sheet.path === path);
      const key = paintingKey(rootPath, path);
      noteCopiedSheet(path, restoreSession(key, picture, painted));
      // The editor may have been killed just after the sheet was saved.
      if (hasUnsavedPixels(key))
        addOutput("info", `What you painted on ${path} is back. Press "Save sheet" there to keep it.`);
    } catch (reason) {
      losses.push(`What you painted on ${path}: ${failureMessage(reason)}`);
    }
  }
  return losses;
}

async function pictureOf({ path, width, height }: PaintedSheet, { assets }: ProjectBundle) {
  const asset = assets.find((candidate) => candidate.path === path);
  if (!asset) throw new Error("the project no longer has this sheet.");
  const picture = await assetImage(asset);
  const { naturalWidth, naturalHeight } = picture.image;
  if (naturalWidth === width && naturalHeight === height) return picture;
  throw new Error("the sheet has another size now.");
}
