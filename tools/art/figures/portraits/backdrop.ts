import { type ColorValue, type Rgba, toRgba } from "@halvane/shared/pixels/colors";
import type { ImageBuffer } from "@halvane/shared/pixels/image-buffer";
import { colorRamp } from "../../drawing/paints";
import { alphaAt, setPixel } from "../../drawing/picture";

/**
 * Brightness of every background, as the value of its strongest color channel. Both dark hair and pale hoods stand
 * out against it.
 */
const BRIGHTNESS = 116;

function evenlyBright(color: ColorValue): Rgba {
  const [red, green, blue] = toRgba(color);
  const factor = BRIGHTNESS / Math.max(red, green, blue, 1);
  // Reduces the saturation, because strong colors would distract from the face.
  const grey = ((red + green + blue) / 3) * factor;
  const calm = (channel: number) => Math.round(channel * factor * 0.74 + grey * 0.26);
  return [calm(red), calm(green), calm(blue), 255];
}

/** Thresholds for ordered dithering. Each one applies to a block of 2 × 2 pixels. */
const DITHER = [
  [0.1, 0.6],
  [0.85, 0.35],
] as const;

/** Adds a background that is lit behind the head and darker in the corners. */
export function addBackground(portrait: ImageBuffer, wall: ColorValue): ImageBuffer {
  const ramp = colorRamp(evenlyBright(wall));
  const image = { ...portrait, data: new Uint8ClampedArray(portrait.data) };
  for (let y = 0; y < image.height; y++) {
    for (let x = 0; x < image.width; x++) {
      if (alphaAt(portrait, x, y) > 0) continue;
      const depth =
        Math.hypot((x - 50) / 74, (y - 44) / 84) * 2.2 + DITHER[(y >> 1) % 2]![(x >> 1) % 2]! * 0.5;
      setPixel(image, x, y, ramp[Math.max(1, 3 - Math.floor(depth))]!);
    }
  }
  return image;
}
