import { colorDistance, nearColor } from "./color-matching";
import type { ImageBuffer } from "./image-buffer";
import { cloneImage, packColor, packedPixels, type RgbaColor, unpackColor } from "./pixel-buffer";

export interface PaletteEntry {
  color: RgbaColor;
  /** The number of pixels with exactly this color. */
  count: number;
}

const isVisible = (packed: number) => packed >>> 24 !== 0;

/** A histogram of the visible colors that can be updated pixel by pixel. */
export class ColorCounts {
  readonly #counts = new Map<number, number>();

  /** Adds pixels to the counts, or subtracts them with a weight of -1. */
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

  /**
   * Returns the most frequent colors first. Colors with the same count are sorted by their text, such as
   * "255,0,0,255".
   */
  palette(limit: number): PaletteEntry[] {
    const found: { packed: number; count: number; rank: number }[] = [];
    for (const [packed, count] of this.#counts) {
      const last = found[limit - 1];
      if (last && last.count > count) continue;
      const rank = textRank(packed);
      if (last && last.count === count && last.rank < rank) continue;
      const place = found.findIndex((other) =>
        other.count === count ? rank < other.rank : other.count < count,
      );
      found.splice(place < 0 ? found.length : place, 0, { packed, count, rank });
      found.length = Math.min(found.length, limit);
    }
    return found.map(({ packed, count }) => ({ color: unpackColor(packed), count }));
  }
}

/** The rank of each channel value when they are sorted as text: 255 comes before 36. */
const channelRanks = new Uint8Array(256);
Array.from(channelRanks.keys())
  .sort((a, b) => (String(a) < String(b) ? -1 : 1))
  .forEach((channel, rank) => {
    channelRanks[channel] = rank;
  });

/**
 * Returns a color's rank when colors are sorted as text. Creating the texts would be slow, because a sheet can have
 * hundreds of thousands of colors.
 */
function textRank(packed: number): number {
  const [red, green, blue, alpha] = unpackColor(packed);
  const low = (channelRanks[green]! << 16) | (channelRanks[blue]! << 8) | channelRanks[alpha]!;
  return channelRanks[red]! * 2 ** 24 + low;
}

export function extractPalette(image: ImageBuffer, limit = 256): PaletteEntry[] {
  const counts = new ColorCounts();
  counts.add(packedPixels(image));
  return counts.palette(limit);
}

/**
 * Sorts the colors of a changed image so that each keeps its place in the previous palette. New colors replace removed
 * ones, or follow at the end.
 */
export function keepPlaces(
  previous: readonly PaletteEntry[],
  palette: readonly PaletteEntry[],
): PaletteEntry[] {
  const entries = new Map(palette.map((entry) => [packColor(entry.color), entry]));
  const kept = previous.map(({ color }) => {
    const entry = entries.get(packColor(color));
    entries.delete(packColor(color));
    return entry;
  });
  const added = [...entries.values()];
  return [...kept.map((entry) => entry ?? added.shift()), ...added].filter((entry) => entry !== undefined);
}

export function swapColor(image: ImageBuffer, from: RgbaColor, to: RgbaColor, tolerance = 0): ImageBuffer {
  const swapped = cloneImage(image);
  const pixels = packedPixels(swapped);
  const isNear = nearColor(from, tolerance);
  const paint = packColor(to);
  for (let index = 0; index < pixels.length; index += 1) if (isNear(pixels[index]!)) pixels[index] = paint;
  return swapped;
}

/**
 * Replaces the color of each visible pixel with the closest one in the palette. If several are equally close, the
 * first one is used.
 */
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
