/*
 * Blends hex colors: mix handles one pair, and between applies it along a list of stops.
 */
import type { GenreThemePiece } from "@halvane/shared/content/packs/planning/theme";
import { fromHex } from "@halvane/shared/pixels/colors";

export type ViewPalette = GenreThemePiece["palette"];

/** Mixes two colors. Returns hex. */
export function mix(from: string, to: string, share: number): `#${string}` {
  const [a, b] = [fromHex(from), fromHex(to)];
  // The share is not clamped, so callers have to keep it between 0 and 1.
  const channel = (index: 0 | 1 | 2) =>
    Math.round(a[index] + (b[index] - a[index]) * share)
      .toString(16)
      .padStart(2, "0");
  return `#${channel(0)}${channel(1)}${channel(2)}`;
}

/** Interpolates between several colors, including both ends. */
export function between(stops: readonly string[], count: number): string[] {
  return Array.from({ length: count }, (_, index) => {
    const place = (index / (count - 1)) * (stops.length - 1);
    // The cap lets the last color use the last pair with a share of 1. There must be at least two
    // stops and a count of at least 2.
    const from = Math.min(stops.length - 2, Math.floor(place));
    return mix(stops[from]!, stops[from + 1]!, place - from);
  });
}
