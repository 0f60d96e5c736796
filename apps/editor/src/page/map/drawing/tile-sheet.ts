import type { TileSheet } from "./tile-pictures";

const sheets = new WeakMap<HTMLImageElement, TileSheet>();

/** The tiles of a decoded picture. A map shows few of them, and to read all the others would hold it up. */
export function tileSheet(image: HTMLImageElement): TileSheet {
  const known = sheets.get(image);
  if (known) return known;
  const canvas = new OffscreenCanvas(image.naturalWidth, image.naturalHeight);
  const context = canvas.getContext("2d", { willReadFrequently: true })!;
  context.drawImage(image, 0, 0);
  const sheet: TileSheet = {
    cut({ x, y, width, height }) {
      const { data } = context.getImageData(x, y, width, height);
      return { width, height, pixels: new Uint32Array(data.buffer) };
    },
  };
  sheets.set(image, sheet);
  return sheet;
}
