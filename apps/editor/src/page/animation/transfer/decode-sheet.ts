import type { SheetSize } from "@halvane/shared/animation/sheet-grid";
import type { PixelCounts } from "@halvane/shared/animation/sheet-replacement";

export interface DecodedSheet extends SheetSize {
  /** Undefined if the page can't read pixels. */
  alpha?: PixelCounts;
}

export function measureSheet(image: HTMLImageElement): DecodedSheet {
  const { naturalWidth: width, naturalHeight: height } = image;
  const canvas = document.createElement("canvas");
  canvas.width = width;
  canvas.height = height;
  const context = canvas.getContext("2d", { willReadFrequently: true });
  if (!context || width === 0 || height === 0) return { width, height };
  context.drawImage(image, 0, 0);
  return { width, height, alpha: countPixels(context.getImageData(0, 0, width, height).data) };
}

function countPixels(rgba: Uint8ClampedArray): PixelCounts {
  let transparent = 0;
  for (let index = 3; index < rgba.length; index += 4) if (rgba[index] === 0) transparent += 1;
  return { transparent, opaque: rgba.length / 4 - transparent };
}
