import type { ImageBuffer } from "./image-buffer";
import { type PixelRegion, packedPixels } from "./pixel-buffer";

const TILE_SIZE = 64;

/** The pixels of single tiles, by tile number. */
export type TilePixels = Map<number, Uint32Array>;

/** Divides a sheet into small tiles, so that changing a few pixels never needs a copy of the whole sheet. */
export class SheetTiles {
  /** The sheet's own pixels, not a copy. */
  readonly pixels: Uint32Array;
  readonly count: number;
  readonly #width: number;
  readonly #height: number;
  readonly #across: number;

  constructor(image: ImageBuffer) {
    this.pixels = packedPixels(image);
    this.#width = image.width;
    this.#height = image.height;
    this.#across = Math.ceil(image.width / TILE_SIZE);
    this.count = this.#across * Math.ceil(image.height / TILE_SIZE);
  }

  tileAt(x: number, y: number): number {
    return Math.floor(y / TILE_SIZE) * this.#across + Math.floor(x / TILE_SIZE);
  }

  region(tile: number): PixelRegion {
    const x = (tile % this.#across) * TILE_SIZE;
    const y = Math.floor(tile / this.#across) * TILE_SIZE;
    return {
      x,
      y,
      width: Math.min(TILE_SIZE, this.#width - x),
      height: Math.min(TILE_SIZE, this.#height - y),
    };
  }

  /** The start and end of each of the tile's rows in `pixels`. */
  rows(tile: number): [start: number, end: number][] {
    const { x, y, width, height } = this.region(tile);
    return Array.from({ length: height }, (_, row) => {
      const start = (y + row) * this.#width + x;
      return [start, start + width];
    });
  }

  copy(tile: number): Uint32Array {
    const { width, height } = this.region(tile);
    const copy = new Uint32Array(width * height);
    this.rows(tile).forEach(([start, end], row) => {
      copy.set(this.pixels.subarray(start, end), row * width);
    });
    return copy;
  }

  differs(tile: number, pixels: Uint32Array): boolean {
    let index = 0;
    return this.rows(tile).some(([start, end]) => {
      for (let place = start; place < end; place += 1)
        if (this.pixels[place] !== pixels[index++]) return true;
      return false;
    });
  }

  /** The smallest region with all pixels that differ. */
  difference(tile: number, pixels: Uint32Array): PixelRegion {
    const { x, y, width, height } = this.region(tile);
    let [left, top, right, bottom] = [width, height, 0, 0];
    this.copy(tile).forEach((pixel, index) => {
      if (pixel === pixels[index]) return;
      const [column, row] = [index % width, Math.floor(index / width)];
      left = Math.min(left, column);
      right = Math.max(right, column + 1);
      top = Math.min(top, row);
      bottom = Math.max(bottom, row + 1);
    });
    return { x: x + left, y: y + top, width: right - left, height: bottom - top };
  }

  write(tile: number, pixels: Uint32Array): void {
    let offset = 0;
    for (const [start, end] of this.rows(tile)) {
      this.pixels.set(pixels.subarray(offset, offset + end - start), start);
      offset += end - start;
    }
  }
}
