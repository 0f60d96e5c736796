import type { ImageBuffer } from "../library/pictures/image-buffer";
import { colorDistance, nearColor } from "./color-matching";
import { cloneImage, packColor, packedPixels, type RgbaColor, unpackColor } from "./pixel-buffer";

export interface PaletteEntry {
  color: RgbaColor;
  /** How many pixels have exactly this colour. */
  count: number;
}

const isVisible = (packed: number) => packed >>> 24 !== 0;

/** How often each visible colour occurs, kept up to date pixel by pixel. */
export class ColorCounts {
  readonly #counts = new Map<number, number>();

  /** Counts pixels in, or out again. */
  add(pixels: Uint32Array, weight: 1 | -1 = 1): void {
    let start = 0;
    while (start < pixels.length) {
      const color = pixels[start]!;
      let end = start + 1;
      while (end < pixels.length && pixels[end] === color) end += 1;
      if (isVisible(color)) this.#change(color, (end - start) * weight);
      start = end;
    }
  }

  #change(color: number, difference: number): void {
    const count = (this.#counts.get(color) ?? 0) + difference;
    if (count > 0) this.#counts.set(color, count);
    else this.#counts.delete(color);
  }

  /** The most frequent colours first. */
  palette(limit: number): PaletteEntry[] {
    const entries: PaletteEntry[] = [];
    for (const [packed, count] of this.#counts) {
      const last = entries[limit - 1];
      if (last && last.count > count) continue;
      const entry = { color: unpackColor(packed), count };
      const place = entries.findIndex((other) => comesBefore(entry, other));
      entries.splice(place < 0 ? entries.length : place, 0, entry);
      entries.length = Math.min(entries.length, limit);
    }
    return entries;
  }
}

function comesBefore(a: PaletteEntry, b: PaletteEntry): boolean {
  return a.count === b.count ? a.color.join() < b.color.join() : a.count > b.count;
}

export function extractPalette(image: ImageBuffer, limit = 256): PaletteEntry[] {
  const counts = new ColorCounts();
  counts.add(packedPixels(image));
  return counts.palette(limit);
}

export function swapColor(image: ImageBuffer, from: RgbaColor, to: RgbaColor, tolerance = 0): ImageBuffer {
  const swapped = cloneImage(image);
  const pixels = packedPixels(swapped);
  const isNear = nearColor(from, tolerance);
  const paint = packColor(to);
  for (let index = 0; index < pixels.length; index += 1) if (isNear(pixels[index]!)) pixels[index] = paint;
  return swapped;
}

/** Gives every visible pixel the nearest colour of the palette; of equally near ones the first. */
export function lockToPalette(image: ImageBuffer, palette: readonly RgbaColor[]): ImageBuffer {
  if (palette.length === 0) return image;
  const locked = cloneImage(image);
  const pixels = packedPixels(locked);
  const nearest = new Map<number, number>();
  for (let index = 0; index < pixels.length; index += 1) {
    const packed = pixels[index]!;
    if (!isVisible(packed)) continue;
    let match = nearest.get(packed);
    if (match === undefined) {
      match = packColor(nearestOf(palette, unpackColor(packed)));
      nearest.set(packed, match);
    }
    pixels[index] = match;
  }
  return locked;
}

function nearestOf(palette: readonly RgbaColor[], color: RgbaColor): RgbaColor {
  return palette.reduce((best, candidate) =>
    colorDistance(candidate, color) < colorDistance(best, color) ? candidate : best,
  );
}
