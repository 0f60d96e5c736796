import type { Asset } from "@halvane/shared/model/assets";
import type { SlicedWork } from "@halvane/shared/model/sliced-work";
import type { SheetPainting } from "@halvane/shared/pixels/sheet-painting";
import { failureMessage } from "../../../bridge/failure-message";
import { ASSET_IS_GONE, SHEET_CHANGED } from "../../../bridge/operations";
import { assetImage, pictureWritten, readImageAnew } from "../../images/asset-image";
import { useEditorStore } from "../../store/editor-store";
import { runInSlices } from "../../store/run-in-slices";
import type { SheetStrip } from "./encode-sheet.worker";
import { type PaintSession, paintingKey, unsavedSession } from "./paint-session";
import { PaintedSquares } from "./painted-squares";

const STRIP_PIXELS = 256 * 1024;

const savesUnderWay = new Set<Promise<void>>();

/** Saves the painting as the author asked for it; its progress tells how that goes. */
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

/** Resolves when no sheet is being saved. */
export async function sheetSavesEnded(): Promise<void> {
  await Promise.all(savesUnderWay);
}

let timesLeft = 0;

/**
 * The page is being left, and the recovery copy gets all painted pixels: a sheet that came after them would take them out
 * of it again, with those that the sheet lacks.
 */
export function sendNoMoreSheets(): void {
  timesLeft += 1;
}

/**
 * Puts the painting in the place of the sheet's file, and waits until it is shown everywhere. What is painted meanwhile
 * stays unsaved. When another program has changed the file, nothing is written, and the painting lies over it.
 */
async function writeSheet(sheet: Asset, session: PaintSession): Promise<void> {
  const { painting } = session;
  // Another project can be opened while the picture is made.
  const { rootPath } = useEditorStore.getState().openedProject!;
  const timesLeftBefore = timesLeft;
  painting.beginFile();
  try {
    const png = await encodeBesideThePage(painting);
    const bytes = new Uint8Array(await png.arrayBuffer());
    const replaced = await digestOf(session.file);
    session.sending();
    const keepsPainted = await copyPaintedMeanwhile(sheet, session, rootPath);
    if (timesLeft > timesLeftBefore)
      throw new Error("The sheet was not saved, because the editor was about to close. Save it again.");
    await window.halvane.writeAssetPng(sheet.path, bytes, rootPath, replaced, keepsPainted);
    session.saved(png, pictureWritten(sheet, png));
  } catch (failure) {
    painting.endFile(false);
    if (String(failure).includes(ASSET_IS_GONE)) {
      throw new Error(
        `${ASSET_IS_GONE} ${sheet.path} was moved or deleted. Put it back and save again, or press Revert to discard your painting.`,
      );
    }
    if (!String(failure).includes(SHEET_CHANGED)) throw failure;
    throw new Error(await moveToNewFile(sheet, session));
  }
  await assetImage(sheet);
}

/**
 * The recovery copy must at no moment be without what the file lacks: it stays when there is any, and what it holds of
 * that fits the sheet as it is and as it will be. Answers whether it has to stay.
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
  // The author can close the project meanwhile, and agree to lose what the file lacks.
  const isWanted = () => unsavedSession(paintingKey(rootPath, path)) === session;
  while (isWanted()) {
    const square = squares.take(painting);
    if (!square) return true;
    // A copy that can't be written is no reason not to save.
    await window.halvane
      .writePaintedSquare({ sheet: { path, width, height }, ...square }, rootPath)
      .catch(() => {});
  }
  return false;
}

/** Answers what the author should know before saving again. */
async function moveToNewFile(sheet: Asset, session: PaintSession): Promise<string> {
  const picture = await readImageAnew(sheet);
  const { width, height } = session.painting.image;
  const { naturalWidth, naturalHeight } = picture.image;
  if (naturalWidth !== width || naturalHeight !== height) {
    return `Another program resized this sheet to ${naturalWidth} × ${naturalHeight} pixels, so it was not overwritten. To save your painting, put back a sheet of ${width} × ${height} pixels. To use the resized sheet, press Revert.`;
  }
  const clashes = session.moveTo(picture, pictureWritten(sheet, picture.file));
  const result =
    "Another program has changed this sheet, so your painting isn't saved yet. It now lies on top of the changed sheet: check it, then save again.";
  return clashes > 0 ? `${result} ${clashesNote(clashes)}` : result;
}

export const clashesNote = (clashes: number) =>
  clashes === 1
    ? "One pixel that you painted was also changed in the file. Yours covers it until you press Undo."
    : `${clashes} pixels that you painted were also changed in the file. Yours cover them until you press Undo.`;

/** The SHA-256 digest in hexadecimal digits. */
async function digestOf(file: Blob): Promise<string> {
  const digest = await crypto.subtle.digest("SHA-256", await file.arrayBuffer());
  return [...new Uint8Array(digest)].map((byte) => byte.toString(16).padStart(2, "0")).join("");
}

/** Encoding a large sheet takes a second. */
async function encodeBesideThePage(painting: SheetPainting): Promise<Blob> {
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

/** Copying all of a large sheet in one go would hold the page up. */
function* sendStrips(worker: Worker, painting: SheetPainting): SlicedWork<void> {
  const { width, height } = painting.image;
  const rows = Math.max(1, Math.floor(STRIP_PIXELS / width));
  for (let y = 0; y < height; y += rows) {
    const pixels = painting.rowsForFile(y, rows);
    worker.postMessage({ y, pixels, width, height } satisfies SheetStrip, [pixels.buffer]);
    yield;
  }
}
