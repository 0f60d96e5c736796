/** Red, green, blue and alpha, each from 0 to 255. */
export type Rgba = readonly [red: number, green: number, blue: number, alpha: number];

/** A color string such as "#3a5a7a", or its channels. Alpha is optional. */
export type ColorValue = string | readonly [number, number, number, number?];

const colorCache = new Map<string, Rgba>();

export function fromHex(text: string, alpha = 255): Rgba {
  let digits = text.replace("#", "");
  if (digits.length === 3) digits = [...digits].map((digit) => digit + digit).join("");
  const value = Number.parseInt(digits.slice(0, 6), 16);
  if (Number.isNaN(value)) return [0, 0, 0, alpha];
  const own = digits.length >= 8 ? Number.parseInt(digits.slice(6, 8), 16) : Number.NaN;
  return [(value >> 16) & 255, (value >> 8) & 255, value & 255, Number.isNaN(own) ? alpha : own];
}

/** Parses a color. Results are cached and shared, so never change them. */
export function toRgba(value: ColorValue, alpha = 255): Rgba {
  if (typeof value !== "string") return [value[0], value[1], value[2], value[3] ?? alpha];
  const key = `${value}:${alpha}`;
  const known = colorCache.get(key);
  if (known) return known;
  const color = fromHex(value, alpha);
  colorCache.set(key, color);
  return color;
}

const channel = (value: number) => Math.min(255, Math.max(0, value));

/** Makes a color lighter if the amount is positive, darker if it's negative. */
export function adjust(value: ColorValue, amount: number, alpha?: number): Rgba {
  const [red, green, blue, opacity] = toRgba(value, alpha);
  return [channel(red + amount), channel(green + amount), channel(blue + amount), opacity];
}

/** Noise from 0 to 1. The same position and seed always give the same number. */
export function seededNoise(x: number, y: number, seed = 0): number {
  const a = Math.imul(x + 374761393, 668265263);
  const b = Math.imul(y + 1442695041, 2246822519);
  const c = Math.imul(seed + 1013904223, 3266489917);
  let hash = a ^ b ^ c;
  hash = Math.imul(hash ^ (hash >>> 13), 1274126177);
  hash ^= hash >>> 16;
  return (hash >>> 0) / 4294967295;
}
