import { STUDIO_RATE, wrap } from "./units";

export const samplesOf = (seconds: number): number => Math.ceil(seconds * STUDIO_RATE);

/** Creates a sound from a function of time, with a short fade-out so that it doesn't end with a click. */
export function shape(seconds: number, valueAt: (time: number) => number): Float32Array {
  const length = samplesOf(seconds);
  return Float32Array.from({ length }, (_, i) => valueAt(i / STUDIO_RATE) * Math.min(1, (length - i) / 200));
}

/** Mixes a sound into another, starting at `at` seconds. Cuts off everything after the end. */
export function addTo(out: Float32Array, sound: Float32Array, at = 0, level = 1): void {
  const start = Math.round(at * STUDIO_RATE);
  const end = Math.min(sound.length, out.length - start);
  for (let i = Math.max(0, -start); i < end; i++) out[start + i]! += sound[i]! * level;
}

/** Mixes a sound into a loop. Everything after the end wraps around to the beginning. */
export function addToRing(out: Float32Array, sound: Float32Array, start: number, level = 1): void {
  let place = wrap(start, out.length);
  for (let i = 0; i < sound.length; i++) {
    out[place]! += sound[i]! * level;
    place = place + 1 === out.length ? 0 : place + 1;
  }
}

export function mix(
  length: number,
  ...layers: readonly [sound: Float32Array, level: number][]
): Float32Array {
  const out = new Float32Array(length);
  for (const [sound, level] of layers) addTo(out, sound, 0, level);
  return out;
}
