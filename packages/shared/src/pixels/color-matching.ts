import { packColor, type RgbaColor, unpackColor } from "./pixel-buffer";

/** Returns how different two colors are, from 0 (the same color) to 1. */
export function colorDistance(a: RgbaColor, b: RgbaColor): number {
  let sum = 0;
  for (let channel = 0; channel < 4; channel += 1) sum += ((a[channel]! - b[channel]!) / 255) ** 2;
  return Math.sqrt(sum / 4);
}

export function sameColor(a: RgbaColor, b: RgbaColor): boolean {
  return a.every((channel, index) => channel === b[index]);
}

/** Formats a color as hex, without alpha. */
export function toHex([red, green, blue]: RgbaColor): string {
  return `#${[red, green, blue].map((channel) => channel.toString(16).padStart(2, "0")).join("")}`;
}

/**
 * Returns a function that checks whether a packed color is similar to this one. The function caches its last result,
 * because neighboring pixels mostly have the same color.
 */
export function nearColor(color: RgbaColor, tolerance: number): (packed: number) => boolean {
  const exact = packColor(color);
  let last = exact;
  let isNear = tolerance >= 0;
  return (packed) => {
    if (packed !== last) {
      last = packed;
      isNear =
        packed === exact
          ? tolerance >= 0
          : tolerance > 0 && colorDistance(unpackColor(packed), color) <= tolerance;
    }
    return isNear;
  };
}
