/*
 * Basic operations on pixel buffers with four bytes per pixel, stored row by row. `setPixel` and
 * `pastePicture` change the image that they are given, while cropping, enlarging and filling
 * return a new one.
 */
import type { Rgba } from "@halvane/shared/pixels/colors";
import { createImage, type ImageBuffer } from "@halvane/shared/pixels/image-buffer";

/** Sets one pixel without blending. Ignores positions outside the picture. */
export function setPixel(image: ImageBuffer, x: number, y: number, color: Rgba): void {
  if (x < 0 || y < 0 || x >= image.width || y >= image.height) return;
  image.data.set(color, (y * image.width + x) * 4);
}

/**
 * Positions outside the picture count as transparent, so callers can look at the neighbors of
 * border pixels without checking the range.
 */
export function alphaAt(image: ImageBuffer, x: number, y: number): number {
  if (x < 0 || y < 0 || x >= image.width || y >= image.height) return 0;
  return image.data[(y * image.width + x) * 4 + 3]!;
}

/** Draws `source` over `target`, with alpha blending. */
export function pastePicture(target: ImageBuffer, source: ImageBuffer, left: number, top: number): void {
  // Skips the source rows above the target: with `top` = -3, y starts at 3 and lands in row 0.
  for (let y = Math.max(0, -top); y < source.height && top + y < target.height; y++) {
    for (let x = Math.max(0, -left); x < source.width && left + x < target.width; x++) {
      const from = (y * source.width + x) * 4;
      const alpha = source.data[from + 3]! / 255;
      if (alpha === 0) continue;
      const to = ((top + y) * target.width + left + x) * 4;
      // The share of the target that still shows. At alpha 0.5 over an opaque pixel, it is 0.5,
      // and a channel of 200 over 100 becomes 150. Over a transparent pixel it is 0, and the
      // division below restores the full source color.
      const kept = (target.data[to + 3]! / 255) * (1 - alpha);
      for (let channel = 0; channel < 3; channel++) {
        const mixed = source.data[from + channel]! * alpha + target.data[to + channel]! * kept;
        target.data[to + channel] = Math.round(mixed / (alpha + kept));
      }
      target.data[to + 3] = Math.round((alpha + kept) * 255);
    }
  }
}

export function cropPicture(
  source: ImageBuffer,
  left: number,
  top: number,
  width: number,
  height: number,
): ImageBuffer {
  const image = createImage(width, height);
  pastePicture(image, source, -left, -top);
  return image;
}

/** Scales a picture up by a whole factor, with hard pixels. */
export function enlargePicture(source: ImageBuffer, factor: number): ImageBuffer {
  const image = createImage(source.width * factor, source.height * factor);
  // Copies a pixel as one 32-bit value. The views span the whole underlying buffer, so the pixels
  // must start at its first byte.
  const from = new Uint32Array(source.data.buffer);
  const to = new Uint32Array(image.data.buffer);
  for (let y = 0; y < image.height; y++) {
    const row = Math.floor(y / factor) * source.width;
    for (let x = 0; x < image.width; x++) to[y * image.width + x] = from[row + Math.floor(x / factor)]!;
  }
  return image;
}

export function filledPicture(width: number, height: number, color: Rgba): ImageBuffer {
  const image = createImage(width, height);
  for (let offset = 0; offset < image.data.length; offset += 4) image.data.set(color, offset);
  return image;
}
