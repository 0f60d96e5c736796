import { packColor, type RgbaColor, unpackColor } from "./pixel-buffer";

/** From 0 for the same colour to 1. */
export function colorDistance(a: RgbaColor, b: RgbaColor): number {
  let sum = 0;
  for (let channel = 0; channel < 4; channel += 1) sum += ((a[channel]! - b[channel]!) / 255) ** 2;
  return Math.sqrt(sum / 4);
}

export function sameColor(a: RgbaColor, b: RgbaColor): boolean {
  return a.every((channel, index) => channel === b[index]);
}

/** Without the alpha. */
export function toHex([red, green, blue]: RgbaColor): string {
  return `#${[red, green, blue].map((channel) => channel.toString(16).padStart(2, "0")).join("")}`;
}

/** Tells which packed colours lie near enough to one. Neighbouring pixels are mostly alike, so the last answer is kept. */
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
