/** A pixel as canvases store it in memory: alpha in the highest byte, then blue, green and red. */
export type Pixel = number;

export interface PixelImage {
  width: number;
  height: number;
  pixels: Uint32Array;
}

export function pixel(red: number, green: number, blue: number, alpha = 255): Pixel {
  return ((alpha << 24) | (blue << 16) | (green << 8) | red) >>> 0;
}

/** "#" with six hexadecimal digits, or eight with alpha last. */
export function pixelOfHex(color: string): Pixel {
  const part = (start: number) => Number.parseInt(color.slice(start, start + 2), 16) || 0;
  return pixel(part(1), part(3), part(5), color.length > 7 ? part(7) : 255);
}

/** Hue in degrees, saturation and lightness from 0 to 1. */
export function pixelOfHsl(hue: number, saturation: number, lightness: number, alpha: number): Pixel {
  const channel = (offset: number) => {
    const position = (offset + hue / 30) % 12;
    const reach = saturation * Math.min(lightness, 1 - lightness);
    return Math.round(255 * (lightness - reach * Math.max(-1, Math.min(position - 3, 9 - position, 1))));
  };
  return pixel(channel(0), channel(8), channel(4), Math.round(alpha * 255));
}

/** Blends one pixel over another. `opacity` fades the upper pixel, from 0 (invisible) to 255. */
export function over(below: Pixel, above: Pixel, opacity: number): Pixel {
  const alpha = opacity === 255 ? above >>> 24 : Math.round(((above >>> 24) * opacity) / 255);
  if (alpha === 255) return above;
  if (alpha === 0) return below;
  const belowAlpha = below >>> 24;
  if (belowAlpha === 0) return ((above & 0xffffff) | (alpha << 24)) >>> 0;
  // How much of the lower pixel remains visible, from 0 to 255.
  const rest = (belowAlpha * (255 - alpha)) / 255;
  const total = alpha + rest;
  const mix = (shift: number) =>
    ((((above >>> shift) & 255) * alpha + ((below >>> shift) & 255) * rest) / total + 0.5) | 0;
  return ((Math.round(total) << 24) | (mix(16) << 16) | (mix(8) << 8) | mix(0)) >>> 0;
}
