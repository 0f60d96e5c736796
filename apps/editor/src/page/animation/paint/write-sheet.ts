import type { Asset } from "@halvane/shared/model/assets";
import type { ImageBuffer } from "@halvane/shared/pixels/image-buffer";
import { assetImage, pictureWritten } from "../../images/asset-image";
import type { PaintSession } from "./paint-session";

/** Puts the painting in the place of the sheet's file, and waits until it is shown everywhere. */
export async function writeSheet(sheet: Asset, session: PaintSession): Promise<void> {
  const png = await encodeBesideThePage(session.painting.image);
  await window.halvane.writeAssetPng(sheet.path, new Uint8Array(await png.arrayBuffer()));
  session.saved(pictureWritten(sheet.path, png));
  await assetImage(sheet);
}

async function encodeBesideThePage({ data, width, height }: ImageBuffer): Promise<Blob> {
  const worker = new Worker(new URL("./encode-sheet.worker.ts", import.meta.url), { type: "module" });
  try {
    return await new Promise((resolve, reject) => {
      const fail = () => reject(new Error("The sheet could not be saved."));
      worker.onmessage = ({ data: png }: MessageEvent<Blob | undefined>) => (png ? resolve(png) : fail());
      worker.onerror = fail;
      worker.postMessage(new ImageData(data, width, height));
    });
  } finally {
    worker.terminate();
  }
}
