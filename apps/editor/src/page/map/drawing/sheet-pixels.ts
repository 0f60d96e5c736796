import type { PixelImage } from "./pixels";

const sheets = new WeakMap<HTMLImageElement, PixelImage>();

/** The pixels of a decoded picture, read once. */
export function sheetPixels(image: HTMLImageElement): PixelImage {
  let sheet = sheets.get(image);
  if (!sheet) {
    const canvas = new OffscreenCanvas(image.naturalWidth, image.naturalHeight);
    const context = canvas.getContext("2d", { willReadFrequently: true })!;
    context.drawImage(image, 0, 0);
    const { width, height, data } = context.getImageData(0, 0, canvas.width, canvas.height);
    sheet = { width, height, pixels: new Uint32Array(data.buffer) };
    sheets.set(image, sheet);
  }
  return sheet;
}
