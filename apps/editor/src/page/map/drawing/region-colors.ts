import { type Pixel, pixelOfHsl } from "./pixels";

/** In degrees. Consecutive region ids get hues that are easy to tell apart. */
const REGION_HUES = [210, 150, 28, 280, 0, 190, 100, 330];

const SATURATION = 0.85;
const LIGHTNESS = 0.6;

/** The next eight ids get the same hues, slightly rotated. */
function regionHue(regionId: number): number {
  const index = regionId - 1;
  return (REGION_HUES[index % REGION_HUES.length]! + Math.floor(index / REGION_HUES.length) * 24) % 360;
}

export function regionColor(regionId: number, alpha = 1): string {
  if (regionId <= 0) return `hsl(0 0% 100% / ${alpha})`;
  return `hsl(${regionHue(regionId)} ${SATURATION * 100}% ${LIGHTNESS * 100}% / ${alpha})`;
}

export function regionPixel(regionId: number, alpha: number): Pixel {
  return pixelOfHsl(regionHue(regionId), SATURATION, LIGHTNESS, alpha);
}
