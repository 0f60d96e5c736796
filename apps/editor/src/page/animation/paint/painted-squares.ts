import type { ImageBuffer } from "@halvane/shared/pixels/image-buffer";
import { cloneImage, type PixelRegion, packedPixels } from "@halvane/shared/pixels/pixel-buffer";
import type { SheetPainting } from "@halvane/shared/pixels/sheet-painting";
import type { PaintedSquare } from "../../../bridge/operations";

/** A stroke touches few of them, and copying one does not hold the page up. */
const SQUARE_SIZE = 512;

type Corner = `${number},${number}`;
export type PaintedPart = Omit<PaintedSquare, "sheet">;

/** Remembers which squares of a sheet have changed. */
export class PaintedSquares {
  #corners = new Set<Corner>();
  readonly #taken = new Set<Corner>();

  get isEmpty(): boolean {
    return this.#corners.size === 0;
  }

  add({ x, y, width, height }: PixelRegion): void {
    const startOf = (pixel: number) => pixel - (pixel % SQUARE_SIZE);
    for (let top = startOf(y); top < y + height; top += SQUARE_SIZE) {
      for (let left = startOf(x); left < x + width; left += SQUARE_SIZE) this.#corners.add(`${left},${top}`);
    }
  }

  /** Whoever has taken squares takes them again, also those on which nothing is painted any more. */
  beginAgain(): void {
    this.#corners = new Set(this.#taken);
  }

  /** Forgets one of them, and answers what is painted there now. */
  take(painting: SheetPainting): PaintedPart | undefined {
    const [corner] = this.#corners;
    if (!corner) return undefined;
    this.#corners.delete(corner);
    this.#taken.add(corner);
    const [x, y] = corner.split(",").map(Number) as [number, number];
    const { width, height } = painting.image;
    const square = {
      x,
      y,
      width: Math.min(SQUARE_SIZE, width - x),
      height: Math.min(SQUARE_SIZE, height - y),
    };
    return { ...square, ...painting.paintedIn(square) };
  }
}

/** All that was painted since the sheet was as in its file. */
export function paintedParts(painting: SheetPainting): PaintedPart[] {
  const squares = new PaintedSquares();
  for (const region of painting.painted) squares.add(region);
  const parts: PaintedPart[] = [];
  for (let part = squares.take(painting); part; part = squares.take(painting)) parts.push(part);
  return parts;
}

/**
 * The image with these pixels in it; the one given stays as it is. `clashes` counts those that have become another
 * colour in the image, too, since they were painted on.
 */
export function withPainted(
  image: ImageBuffer,
  parts: readonly PaintedPart[],
): { image: ImageBuffer; clashes: number } {
  const result = cloneImage(image);
  const shown = packedPixels(result);
  let clashes = 0;
  for (const { x, y, width, ...painted } of parts) {
    const pixels = packed(painted.pixels);
    const before = painted.before && packed(painted.before);
    for (let index = 0; index < pixels.length; index += 1) {
      const pixel = pixels[index]!;
      if (before && pixel === before[index]) continue;
      const place = (y + Math.floor(index / width)) * image.width + x + (index % width);
      if (before && shown[place] !== before[index] && shown[place] !== pixel) clashes += 1;
      shown[place] = pixel;
    }
  }
  return { image: result, clashes };
}

/** What comes from the host may begin anywhere in memory. */
const packed = (bytes: Uint8Array) => new Uint32Array(Uint8Array.from(bytes).buffer);
