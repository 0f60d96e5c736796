import type { Asset } from "@halvane/shared/model/assets";
import type { SlicedWork } from "@halvane/shared/model/sliced-work";
import type { SheetPainting } from "@halvane/shared/pixels/sheet-painting";
import { failureMessage } from "../../../bridge/failure-message";
import { ASSET_IS_GONE, SHEET_CHANGED } from "../../../bridge/operations";
import { assetImage, pictureWritten, readImageUncached } from "../../images/asset-image";
import { useEditorStore } from "../../store/editor-store";
import { runInSlices } from "../../store/run-in-slices";
import type { SheetStrip } from "./encode-sheet.worker";
import { type PaintSession, paintingKey, unsavedSession } from "./paint-session";
import { PaintedSquares } from "./painted-squares";

const STRIP_PIXELS = 256 * 1024;

const savesUnderWay = new Set<Promise<void>>();

/** Saves the sheet. Reports the state of the save and its error in `session.progress`. */
export async function saveSheet(sheet: Asset, session: PaintSession): Promise<void> {
  const { setState } = session.progress;
  setState({ isSaving: true, failure: "" });
  const save = writeSheet(sheet, session).catch((error) =>
    setState({ failure: failureMessage(error, "The sheet could not be saved.") }),
  );
  savesUnderWay.add(save);
  await save;
  savesUnderWay.delete(save);
  setState({ isSaving: false });
}

/** Resolves when all sheet saves in progress have ended. */
export async function sheetSavesEnded(): Promise<void> {
  await Promise.all(savesUnderWay);
}

let closings = 0;

/**
 * Cancels sheet saves that haven't been sent to the host. When the page closes, all painted pixels are added to the
 * recovery copy. If a sheet were saved after that, the save would delete these pixels from the copy, even those
 * painted after the save started.
 */
export function cancelUnsentSheetSaves(): void {
  closings += 1;
}

/**
 * Writes the painting to the sheet's file and waits until the new picture is loaded everywhere. Pixels painted
 * meanwhile stay unsaved. If another program has changed the file, it isn't overwritten, and the painting is merged
 * into the changed picture.
 */
async function writeSheet(sheet: Asset, session: PaintSession): Promise<void> {
  const { painting } = session;
  // The author can open another project while the sheet is encoded.
  const { rootPath } = useEditorStore.getState().openedProject!;
  const closingsBefore = closings;
  painting.beginSave();
  try {
    const png = await encodeInWorker(painting);
    const bytes = new Uint8Array(await png.arrayBuffer());
    const replaced = await digestOf(session.file);
    session.sending();
    const keepsPainted = await copyPaintedMeanwhile(sheet, session, rootPath);
    if (closings > closingsBefore)
      throw new Error("The sheet was not saved, because the editor was about to close. Save it again.");
    await window.halvane.writeAssetPng(sheet.path, bytes, rootPath, replaced, keepsPainted);
    session.saved(png, pictureWritten(sheet, png));
    useEditorStore.getState().addOutput("success", "Sheet saved.");
  } catch (failure) {
    painting.endSave(false);
    if (String(failure).includes(ASSET_IS_GONE)) {
      pictureWritten(sheet);
      throw new Error(
        `${ASSET_IS_GONE} ${sheet.path} was moved or deleted. Put it back and save again, or press Revert to discard your painting.`,
      );
    }
    if (!String(failure).includes(SHEET_CHANGED)) throw failure;
    throw new Error(await mergeIntoChangedFile(sheet, session));
  }
  await assetImage(sheet);
}

/**
 * Copies the pixels painted during the save to the recovery copy, which must always have everything that the file
 * lacks. These pixels can be restored on both the old and the new sheet. Returns whether the recovery copy is still
 * needed after the save.
 */
async function copyPaintedMeanwhile(
  { path }: Asset,
  session: PaintSession,
  rootPath: string,
): Promise<boolean> {
  const { painting } = session;
  const { width, height } = painting.image;
  const squares = new PaintedSquares();
  for (const region of painting.paintedMeanwhile) squares.add(region);
  if (squares.isEmpty) return false;
  // The author can close the project meanwhile and discard the unsaved pixels.
  const isWanted = () => unsavedSession(paintingKey(rootPath, path)) === session;
  while (isWanted()) {
    const square = squares.take(painting);
    if (!square) return true;
    // An error in the recovery copy must not stop the save.
    await window.halvane
      .writePaintedSquare({ sheet: { path, width, height }, ...square }, rootPath)
      .catch(() => {});
  }
  return false;
}

/** Merges the painting into the file that another program has changed. Returns a message for the author. */
async function mergeIntoChangedFile(sheet: Asset, session: PaintSession): Promise<string> {
  const picture = await readImageUncached(sheet);
  const revision = pictureWritten(sheet, picture.file);
  const { width, height } = session.painting.image;
  const { naturalWidth, naturalHeight } = picture.image;
  if (naturalWidth !== width || naturalHeight !== height) {
    return `Another program resized this sheet to ${naturalWidth} × ${naturalHeight} pixels, so it was not overwritten. To save your painting, put back a sheet of ${width} × ${height} pixels. To use the resized sheet, press Revert.`;
  }
  const conflicts = session.continueOn(picture, revision);
  const result =
    "Another program has changed this sheet. Your painting has been merged into it: check it, then save again.";
  return conflicts > 0 ? `${result} ${conflictsNote(conflicts)}` : result;
}

export const conflictsNote = (conflicts: number) =>
  conflicts === 1
    ? "One pixel that you painted was also changed in the file. Yours replaces it. To return to the file's version, press Undo."
    : `${conflicts} pixels that you painted were also changed in the file. Yours replace them. To return to the file's version, press Undo.`;

/** Returns the file's SHA-256 hash in hexadecimal. */
export async function digestOf(file: Blob): Promise<string> {
  const digest = await crypto.subtle.digest("SHA-256", await file.arrayBuffer());
  return [...new Uint8Array(digest)].map((byte) => byte.toString(16).padStart(2, "0")).join("");
}

/** Encodes in a worker, because a large sheet takes a second. */
async function encodeInWorker(painting: SheetPainting): Promise<Blob> {
  const worker = new Worker(new URL("./encode-sheet.worker.ts", import.meta.url), { type: "module" });
  try {
    return await new Promise((resolve, reject) => {
      const fail = () => reject(new Error("The sheet could not be saved."));
      worker.onmessage = ({ data: png }: MessageEvent<Blob | undefined>) => (png ? resolve(png) : fail());
      worker.onerror = fail;
      runInSlices(sendStrips(worker, painting)).catch(reject);
    });
  } finally {
    worker.terminate();
  }
}

/** Sends the sheet in strips, because copying a large one at once would block the page. */
function* sendStrips(worker: Worker, painting: SheetPainting): SlicedWork<void> {
  const { width, height } = painting.image;
  const rows = Math.max(1, Math.floor(STRIP_PIXELS / width));
  for (let y = 0; y < height; y += rows) {
    const pixels = painting.rowsToSave(y, rows);
    worker.postMessage({ y, pixels, width, height } satisfies SheetStrip, [pixels.buffer]);
    yield;
  }
}
