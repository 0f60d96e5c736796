import { createFilter, createSweepFilter, type FilterKind } from "../signal/filters";
import { shape } from "../signal/mixing";
import { randomOf } from "../signal/random";
import { clamp, FULL_TURN, STUDIO_RATE } from "../signal/units";

export interface AirOptions {
  /** Position of the peak, as a share of the length. */
  readonly top?: number;
  readonly q?: number;
  readonly sharpness?: number;
  /**
   * Where the frequency ends after the peak: 0 is `from`, 1 is `to`. Without it, the frequency keeps moving toward
   * `to`.
   */
  readonly back?: number;
  readonly seed?: number | string;
}

/** Moving air: noise whose frequency band sweeps from one frequency to another. */
export function air(
  seconds: number,
  from: number,
  to: number,
  { top = 0.4, q = 1.2, sharpness = 2, back, seed = 1 }: AirOptions = {},
): Float32Array {
  const random = randomOf(`air${seed}`);
  const band = createSweepFilter("band", q);
  const soften = createSweepFilter("low", Math.SQRT1_2);
  return shape(seconds, (time) => {
    const x = time / seconds;
    const rising = x < top;
    const past = (x - top) / (1 - top);
    const loudness = (rising ? x / top : 1 - past) ** sharpness;
    const returning = rising ? x / top : 1 - past * (1 - (back ?? 1));
    const frequency = from * (to / from) ** (back === undefined ? x : returning);
    return 2.2 * loudness * soften(band(random() * 2 - 1, frequency), Math.min(frequency * 2.2, 8000));
  });
}

export interface HissOptions {
  readonly kind?: FilterKind;
  readonly q?: number;
  readonly attack?: number;
  readonly ring?: number;
  readonly seed?: number | string;
}

/** Noise in a fixed frequency band that starts immediately and fades out. */
export function hiss(
  frequency: number,
  { kind = "band", q = 0.7, attack = 0.002, ring = 0.05, seed = 1 }: HissOptions = {},
): Float32Array {
  const random = randomOf(`hiss${seed}`);
  const color = createFilter(kind, frequency, q);
  const soften = createFilter("low", 8000);
  return shape(attack + ring * 5, (time) => {
    const loudness = time < attack ? time / attack : Math.exp(-(time - attack) / ring);
    return 1.5 * soften(color(random() * 2 - 1)) * loudness;
  });
}

/** Frequencies over the length of a sound: positions from 0 to 1 with their Hz. */
export type FrequencyCurve = readonly (readonly [place: number, frequency: number])[];

function frequencyOn(way: FrequencyCurve, x: number): number {
  const next = way.findIndex(([place], i) => i > 0 && x <= place);
  const index = next === -1 ? way.length - 1 : next;
  const [start, from] = way[index - 1]!;
  const [end, to] = way[index]!;
  return from * (to / from) ** clamp((x - start) / (end - start), 0, 1);
}

export interface GlideOptions {
  readonly harmonics?: readonly number[];
  readonly loudness?: (x: number) => number;
  /** Depth of the vibrato in semitones. `rate` is its frequency in Hz. */
  readonly vibrato?: number;
  readonly rate?: number;
}

const fadingOut = (x: number) => Math.sin((Math.PI * Math.min(1, x * 8)) / 2) * (1 - x) ** 1.5;

/** A tone that glides through several frequencies. */
export function glide(
  seconds: number,
  way: FrequencyCurve,
  { harmonics = [1, 0.3, 0.12], loudness = fadingOut, vibrato = 0, rate = 7 }: GlideOptions = {},
): Float32Array {
  let phase = 0;
  return shape(seconds, (time) => {
    const x = time / seconds;
    const frequency = frequencyOn(way, x) * 2 ** ((vibrato * Math.sin(FULL_TURN * rate * time)) / 12);
    phase += frequency / STUDIO_RATE;
    let sample = 0;
    harmonics.forEach((level, k) => {
      if (frequency * (k + 1) < 9000) sample += level * Math.sin(FULL_TURN * phase * (k + 1));
    });
    return 0.6 * sample * loudness(x);
  });
}

type Vowel = readonly [lower: number, upper: number];

export interface VocalOptions {
  readonly breath?: number;
  readonly loudness?: (x: number) => number;
  readonly seed?: number | string;
}

const shout = (x: number) => Math.min(1, x * 14) * (1 - x) ** 1.3;

/** A synthesized voice: pulses through formant filters that move from one vowel to another. */
export function vocal(
  seconds: number,
  way: FrequencyCurve,
  [from, to]: readonly [Vowel, Vowel],
  { breath = 0.15, loudness = shout, seed = 1 }: VocalOptions = {},
): Float32Array {
  const random = randomOf(`throat${seed}`);
  const lower = createSweepFilter("band", 5);
  const upper = createSweepFilter("band", 7);
  const soften = createFilter("low", 4200);
  let phase = 0;
  let unsteady = 0;
  return shape(seconds, (time) => {
    const x = time / seconds;
    unsteady += 0.002 * (random() - 0.5 - unsteady * 4);
    phase = (phase + (frequencyOn(way, x) * (1 + 8 * unsteady)) / STUDIO_RATE) % 1;
    const pulse = phase < 0.5 ? Math.sin(FULL_TURN * phase) ** 2 * 2 - 0.5 : -0.5;
    const source = pulse + breath * (random() * 2 - 1);
    const first = lower(source, from[0] + (to[0] - from[0]) * x);
    const second = upper(source, from[1] + (to[1] - from[1]) * x);
    return 1.6 * loudness(x) * soften(first + 0.7 * second);
  });
}
