import type { Pixel, PixelImage } from "./pixels";

/** The pixels of one map cell at one level of detail. */
export interface CellPicture {
  pixels: Uint32Array;
  /** True if no pixel is transparent, so that whole rows can be copied. */
  opaque: boolean;
}

export interface CellSize {
  width: number;
  height: number;
}

/** Level 0 is the original size; each further level halves it. */
export function cellSizeAt(cell: CellSize, level: number): CellSize {
  return { width: Math.max(1, cell.width >> level), height: Math.max(1, cell.height >> level) };
}

export function cellPicture(pixels: Uint32Array): CellPicture {
  return { pixels, opaque: pixels.every((pixel) => pixel >>> 24 === 255) };
}

export function flatPicture({ width, height }: CellSize, color: Pixel): CellPicture {
  return cellPicture(new Uint32Array(width * height).fill(color));
}

/** Enlarges a picture by repeating pixels, which keeps pixel art sharp. */
export function repeatPixels(source: PixelImage, { width, height }: CellSize): Uint32Array {
  const pixels = new Uint32Array(width * height);
  for (let y = 0; y < height; y += 1) {
    const row = Math.floor((y * source.height) / height) * source.width;
    for (let x = 0; x < width; x += 1) {
      pixels[y * width + x] = source.pixels[row + Math.floor((x * source.width) / width)]!;
    }
  }
  return pixels;
}

/** Shrinks a picture by averaging pixels, so that thin lines stay visible. */
export function averagePixels(source: PixelImage, { width, height }: CellSize): Uint32Array {
  const pixels = new Uint32Array(width * height);
  for (let y = 0; y < height; y += 1) {
    const top = Math.floor((y * source.height) / height);
    const bottom = Math.max(top + 1, Math.floor(((y + 1) * source.height) / height));
    for (let x = 0; x < width; x += 1) {
      const left = Math.floor((x * source.width) / width);
      const right = Math.max(left + 1, Math.floor(((x + 1) * source.width) / width));
      pixels[y * width + x] = averageOf(source, left, top, right, bottom);
    }
  }
  return pixels;
}

function averageOf(source: PixelImage, left: number, top: number, right: number, bottom: number): Pixel {
  let alpha = 0;
  let red = 0;
  let green = 0;
  let blue = 0;
  for (let y = top; y < bottom; y += 1) {
    for (let x = left; x < right; x += 1) {
      const color = source.pixels[y * source.width + x]!;
      const weight = color >>> 24;
      alpha += weight;
      red += (color & 255) * weight;
      green += ((color >>> 8) & 255) * weight;
      blue += ((color >>> 16) & 255) * weight;
    }
  }
  if (alpha === 0) return 0;
  const opacity = Math.round(alpha / ((right - left) * (bottom - top)));
  const channel = (sum: number) => Math.round(sum / alpha);
  return ((opacity << 24) | (channel(blue) << 16) | (channel(green) << 8) | channel(red)) >>> 0;
}
