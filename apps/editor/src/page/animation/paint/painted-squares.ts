import type { ImageBuffer } from "@halvane/shared/pixels/image-buffer";
import { cloneImage, type PixelRegion, packedPixels } from "@halvane/shared/pixels/pixel-buffer";
import type { SheetPainting } from "@halvane/shared/pixels/sheet-painting";
import type { PaintedSquare } from "../../../bridge/operations";

/**
 * The width and height of a square: large enough that a stroke changes few squares, and small enough that copying one
 * doesn't block the page.
 */
const SQUARE_SIZE = 512;

type Corner = `${number},${number}`;
export type PaintedPart = Omit<PaintedSquare, "sheet">;

/** Tracks which squares of a sheet have changed since they were last copied. */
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

  /** Marks as changed all squares that were ever copied, even those that no longer have painted pixels. */
  beginAgain(): void {
    this.#corners = new Set(this.#taken);
  }

  /**
   * Marks one changed square as copied, and returns its painted pixels. Returns undefined if no square has changed.
   */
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

/** All painted pixels that aren't saved in the file yet. */
export function paintedParts(painting: SheetPainting): PaintedPart[] {
  const squares = new PaintedSquares();
  for (const region of painting.painted) squares.add(region);
  const parts: PaintedPart[] = [];
  for (let part = squares.take(painting); part; part = squares.take(painting)) parts.push(part);
  return parts;
}

/**
 * Returns a copy of the image with the painted pixels merged into it. `conflicts` counts merge conflicts: pixels that
 * were also changed in the image since they were painted.
 */
export function withPainted(
  image: ImageBuffer,
  parts: readonly PaintedPart[],
): { image: ImageBuffer; conflicts: number } {
  const result = cloneImage(image);
  const shown = packedPixels(result);
  let conflicts = 0;
  for (const { x, y, width, ...painted } of parts) {
    const pixels = packed(painted.pixels);
    const before = painted.before && packed(painted.before);
    for (let index = 0; index < pixels.length; index += 1) {
      const pixel = pixels[index]!;
      if (before && pixel === before[index]) continue;
      const place = (y + Math.floor(index / width)) * image.width + x + (index % width);
      if (before && shown[place] !== before[index] && shown[place] !== pixel) conflicts += 1;
      shown[place] = pixel;
    }
  }
  return { image: result, conflicts };
}

/** Copies the bytes, because bytes from the host may not be aligned for 32-bit access. */
const packed = (bytes: Uint8Array) => new Uint32Array(Uint8Array.from(bytes).buffer);
