import type { MapLighting } from "../model/maps";

export interface Tint {
  color: string;
  opacity: number;
}

/** The sky's color at one time of day. `at` is a fraction of the day. */
interface TintStop extends Tint {
  at: number;
}

const BLACK = "#000000";
const NO_TINT: Tint = { color: BLACK, opacity: 0 };
/** The lightest color that darkness can have. */
const MIDNIGHT = hexToRgb("#0a1230");

export function wrapTime(time: number): number {
  const remainder = time % 1;
  return remainder < 0 ? remainder + 1 : remainder;
}

/** Advances the clock. If the day length is 0, the clock is stopped. */
export function advanceTimeOfDay(time: number, elapsedSeconds: number, dayLengthSeconds: number): number {
  return wrapTime(dayLengthSeconds <= 0 ? time : time + elapsedSeconds / dayLengthSeconds);
}

interface Rgb {
  red: number;
  green: number;
  blue: number;
}

/** Parses "#rrggbb". Text without hex digits becomes black. */
export function hexToRgb(color: string): Rgb {
  const digits = /^[0-9a-f]+/i.exec(color.slice(color.indexOf("#") + 1))?.[0] ?? "0";
  const value = Number.parseInt(digits, 16);
  return { red: (value >> 16) & 255, green: (value >> 8) & 255, blue: value & 255 };
}

export function mixHex(from: string, to: string, factor: number): string {
  const share = clampFraction(factor);
  const start = hexToRgb(from);
  const end = hexToRgb(to);
  const channel = (a: number, b: number) =>
    Math.round(a + (b - a) * share)
      .toString(16)
      .padStart(2, "0");
  return `#${channel(start.red, end.red)}${channel(start.green, end.green)}${channel(start.blue, end.blue)}`;
}

/** Interpolates the sky's tint at a time of day, including across midnight. */
export function tintAtTime(stops: readonly TintStop[], time: number): Tint {
  const ordered = stops.toSorted((a, b) => a.at - b.at);
  const last = ordered.at(-1);
  if (!last) return { ...NO_TINT };
  if (ordered.length === 1) return { color: last.color, opacity: last.opacity };

  const now = wrapTime(time);
  const beforeIndex = ordered.findLastIndex((stop) => stop.at <= now);
  const before = ordered[beforeIndex] ?? last;
  const after = ordered[(ordered.indexOf(before) + 1) % ordered.length]!;
  const span = after.at > before.at ? after.at - before.at : after.at + 1 - before.at;
  const travelled = now >= before.at ? now - before.at : now + 1 - before.at;
  const factor = span <= 0 ? 0 : clampFraction(travelled / span);
  return {
    color: mixHex(before.color, after.color, factor),
    opacity: before.opacity + (after.opacity - before.opacity) * factor,
  };
}

/** Combines two tints. The stronger one has more influence on the color. */
export function combineTints(ambient: Tint, sky: Tint): Tint {
  if (ambient.opacity <= 0) return { ...sky };
  if (sky.opacity <= 0) return { ...ambient };
  return {
    color: mixHex(ambient.color, sky.color, sky.opacity / (ambient.opacity + sky.opacity)),
    opacity: 1 - (1 - ambient.opacity) * (1 - sky.opacity),
  };
}

export function mapTint(lighting: MapLighting, sky: Tint, clockEnabled: boolean): Tint {
  const ambient = { color: lighting.ambientColor, opacity: lighting.ambientOpacity };
  return clockEnabled && lighting.followTimeOfDay ? combineTints(ambient, sky) : ambient;
}

/** How dark a map is now. A map without darkness stays bright even at night. */
export function darknessAtTime(lighting: MapLighting, sky: Tint, clockEnabled: boolean): number {
  const { darkness } = lighting;
  if (darkness <= 0) return 0;
  if (!clockEnabled || !lighting.followTimeOfDay) return darkness;
  return Math.max(darkness, 1 - (1 - darkness) * (1 - sky.opacity));
}

/** The color of the darkness: the ambient color, but never lighter than midnight, so that lamps stand out. */
export function darknessColor({ ambientColor, ambientOpacity }: MapLighting): string {
  if (ambientOpacity <= 0) return BLACK;
  const color = hexToRgb(ambientColor);
  // Luminance barely counts blue, but a blue screen still looks bright, so the highest channel is limited as well.
  const excess = Math.max(luminance(color) / luminance(MIDNIGHT), highest(color) / highest(MIDNIGHT));
  return excess > 1 ? mixHex(BLACK, ambientColor, 1 / excess) : ambientColor;
}

/** The radius of a flickering light. Full flicker changes it by up to 35% in either direction. */
export function flickerRadius(radius: number, flicker: number, phaseSeconds: number): number {
  if (flicker <= 0) return radius;
  const wobble = Math.sin(phaseSeconds * 6.7) * 0.6 + Math.sin(phaseSeconds * 11.3 + 1.7) * 0.4;
  return Math.max(0, radius * (1 + wobble * flicker * 0.35));
}

function luminance({ red, green, blue }: Rgb): number {
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue;
}

function highest({ red, green, blue }: Rgb): number {
  return Math.max(red, green, blue);
}

function clampFraction(value: number): number {
  return Math.min(1, Math.max(0, value));
}
