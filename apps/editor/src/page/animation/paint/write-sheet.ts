import type { Asset } from "@halvane/shared/model/assets";
import { assetImage, pictureWritten } from "../../images/asset-image";

/** Puts the canvas in the place of the sheet's file, and waits until the new file has been read. */
export async function writeSheet(sheet: Asset, canvas: HTMLCanvasElement): Promise<void> {
  const png = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, "image/png"));
  if (!png) throw new Error("The sheet could not be saved.");
  await window.halvane.writeAssetPng(sheet.path, await toBase64(png));
  pictureWritten(sheet.path);
  await assetImage(sheet);
}

function toBase64(blob: Blob): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve(String(reader.result).replace(/^[^,]*,/, ""));
    reader.onerror = () => reject(reader.error);
    reader.readAsDataURL(blob);
  });
}
