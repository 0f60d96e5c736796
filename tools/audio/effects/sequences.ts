import { playNote, type VoiceName } from "../instruments/play";
import { addTo, samplesOf } from "../signal/mixing";
import { type Random, randomOf } from "../signal/random";
import { hit } from "./hits";

export interface Scatter {
  /** With values below 1, more events are near the beginning. */
  readonly skew?: number;
  /** How much quieter the last event is than the first. */
  readonly fade?: number;
  readonly seed?: number | string;
}

/** Additional seconds for the last event to fade out. */
const TAIL = 1;

/** Repeats a short sound at random intervals. `make` creates each one. */
export function scatter(
  seconds: number,
  count: number,
  make: (index: number, random: Random) => Float32Array,
  { skew = 1, fade = 0.6, seed = 1 }: Scatter = {},
): Float32Array {
  const random = randomOf(`scatter${seed}`);
  const out = new Float32Array(samplesOf(seconds + TAIL));
  for (let k = 0; k < count; k++) {
    const x = ((k + random() * 0.8) / count) ** (1 / skew);
    addTo(out, make(k, random), x * seconds * 0.92, (1 - fade * x) * (0.5 + 0.5 * random()));
  }
  return out;
}

/** A note of a short phrase: start, semitones above the root, length and strength. */
export type PhraseNote = readonly [at: number, halfTones: number, seconds?: number, force?: number];

/** A short phrase on one of the music's instruments. */
export function phrase(voice: VoiceName, root: number, notes: readonly PhraseNote[]): Float32Array {
  const played = notes.map(
    ([at, halfTones, seconds = 0.1, force = 0.7]) =>
      [at, playNote(voice, root + halfTones, seconds, force)] as const,
  );
  const length = Math.max(...played.map(([at, sound]) => samplesOf(at) + sound.length));
  const out = new Float32Array(length);
  for (const [at, sound] of played) addTo(out, sound, at);
  return out;
}

/** A creaking hinge: quick clicks in wood, with a rate that rises and falls. */
export function creak(seconds: number, from: number, to: number): Float32Array {
  const random = randomOf("creak");
  const out = new Float32Array(samplesOf(seconds));
  let time = 0;
  while (time < seconds - 0.01) {
    const x = time / seconds;
    const click = hit("wood", {
      pitch: 1.5 + 0.12 * random(),
      hardness: 0.7,
      ring: 0.2,
      roughness: 0.5,
      seed: 3,
    });
    addTo(out, click, time, 0.5 * Math.sin(Math.PI * x) ** 0.7 * (0.7 + 0.3 * random()));
    const rate = from + (to - from) * Math.sin(Math.PI * x * 0.8);
    time += (0.8 + 0.4 * random()) / rate;
  }
  return out;
}
