import { memoize } from "@halvane/shared/model/memoize";
import type { AssetImage } from "../../images/asset-image";
import type { TileSheet } from "./tile-pictures";

const decoded = new WeakMap<HTMLImageElement, ImageBitmap>();

/**
 * Decodes a picture in the background, for `tileSheet`. Otherwise, reading the first tile would block the page while
 * the browser decodes the picture again.
 */
export async function decodeTiles({ image, file }: AssetImage): Promise<void> {
  if (!decoded.has(image)) decoded.set(image, await createImageBitmap(file));
}

/** The tiles of a picture, read one at a time. A map shows only a few of them, and reading all would delay it. */
export const tileSheet = memoize((image: HTMLImageElement): TileSheet => {
  const picture = decoded.get(image) ?? canvasWith(image);
  let tile = new OffscreenCanvas(1, 1);
  let context = contextOf(tile);
  return {
    cut({ x, y, width, height }) {
      if (tile.width !== width || tile.height !== height) {
        tile = new OffscreenCanvas(width, height);
        context = contextOf(tile);
      }
      context.clearRect(0, 0, width, height);
      context.drawImage(picture, -x, -y);
      const { data } = context.getImageData(0, 0, width, height);
      return { width, height, pixels: new Uint32Array(data.buffer) };
    },
  };
});

function canvasWith(image: HTMLImageElement): OffscreenCanvas {
  const canvas = new OffscreenCanvas(image.naturalWidth, image.naturalHeight);
  contextOf(canvas).drawImage(image, 0, 0);
  return canvas;
}

const contextOf = (canvas: OffscreenCanvas) => canvas.getContext("2d", { willReadFrequently: true })!;
