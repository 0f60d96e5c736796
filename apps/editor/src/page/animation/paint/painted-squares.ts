import type { ImageBuffer } from "@halvane/shared/pixels/image-buffer";
import type { PixelRegion } from "@halvane/shared/pixels/pixel-buffer";
import type { PaintedSquare } from "../../../bridge/operations";

/** A stroke touches few of them, and copying one does not hold the page up. */
const SQUARE_SIZE = 512;

type Corner = `${number},${number}`;
type Pixels = Omit<PaintedSquare, "sheet">;

/** Remembers which squares of a sheet have changed. */
export class PaintedSquares {
  readonly #corners = new Set<Corner>();

  get isEmpty(): boolean {
    return this.#corners.size === 0;
  }

  add({ x, y, width, height }: PixelRegion): void {
    const startOf = (pixel: number) => pixel - (pixel % SQUARE_SIZE);
    for (let top = startOf(y); top < y + height; top += SQUARE_SIZE) {
      for (let left = startOf(x); left < x + width; left += SQUARE_SIZE) this.#corners.add(`${left},${top}`);
    }
  }

  /** Forgets one of them, and answers its pixels as they are now. */
  take({ data, width, height }: ImageBuffer): Pixels | undefined {
    const [corner] = this.#corners;
    if (!corner) return undefined;
    this.#corners.delete(corner);
    const [x, y] = corner.split(",").map(Number) as [number, number];
    const square = {
      x,
      y,
      width: Math.min(SQUARE_SIZE, width - x),
      height: Math.min(SQUARE_SIZE, height - y),
    };
    const pixels = new Uint8Array(square.width * square.height * 4);
    eachRow(square, width, (start, end, offset) => pixels.set(data.subarray(start, end), offset));
    return { ...square, pixels };
  }
}

/** The image with these squares in it; the one given stays as it is. */
export function withSquares(image: ImageBuffer, squares: readonly Pixels[]): ImageBuffer {
  const data = image.data.slice();
  for (const { pixels, ...square } of squares) {
    eachRow(square, image.width, (start, end, offset) =>
      data.set(pixels.subarray(offset, offset + end - start), start),
    );
  }
  return { ...image, data };
}

/** Tells where the bytes of each row lie in the image and in the square. */
function eachRow(
  { x, y, width, height }: PixelRegion,
  imageWidth: number,
  visit: (start: number, end: number, offset: number) => void,
): void {
  for (let row = 0; row < height; row += 1) {
    const start = ((y + row) * imageWidth + x) * 4;
    visit(start, start + width * 4, row * width * 4);
  }
}
