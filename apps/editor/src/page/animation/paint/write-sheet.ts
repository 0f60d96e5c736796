import type { Asset } from "@halvane/shared/model/assets";
import type { Steps } from "@halvane/shared/model/steps";
import type { ImageBuffer } from "@halvane/shared/pixels/image-buffer";
import { assetImage, pictureWritten } from "../../images/asset-image";
import { runInTurns } from "../../store/run-in-turns";
import type { SheetStrip } from "./encode-sheet.worker";
import type { PaintSession } from "./paint-session";

const STRIP_PIXELS = 256 * 1024;

/** Puts the painting in the place of the sheet's file, and waits until it is shown everywhere. */
export async function writeSheet(sheet: Asset, session: PaintSession): Promise<void> {
  const png = await encodeBesideThePage(session.painting.image);
  await window.halvane.writeAssetPng(sheet.path, new Uint8Array(await png.arrayBuffer()));
  session.saved(pictureWritten(sheet.path, png));
  await assetImage(sheet);
}

/** Encoding a large sheet takes a second. */
async function encodeBesideThePage(image: ImageBuffer): Promise<Blob> {
  const worker = new Worker(new URL("./encode-sheet.worker.ts", import.meta.url), { type: "module" });
  try {
    return await new Promise((resolve, reject) => {
      const fail = () => reject(new Error("The sheet could not be saved."));
      worker.onmessage = ({ data: png }: MessageEvent<Blob | undefined>) => (png ? resolve(png) : fail());
      worker.onerror = fail;
      runInTurns(sendStrips(worker, image)).catch(reject);
    });
  } finally {
    worker.terminate();
  }
}

/** Copying all of a large sheet in one go would hold the page up. */
function* sendStrips(worker: Worker, { data, width, height }: ImageBuffer): Steps<void> {
  const rows = Math.max(1, Math.floor(STRIP_PIXELS / width));
  for (let y = 0; y < height; y += rows) {
    const pixels = data.slice(y * width * 4, (y + rows) * width * 4);
    worker.postMessage({ y, pixels, width, height } satisfies SheetStrip, [pixels.buffer]);
    yield;
  }
}
